/*
 * Creates the guide's panel within the guidance part of the interface.
 */
#include "guide/CtlNoticeUI.h"

void GuideRules::addPanels(UIEngine& u) { u.guidance.make<CtlNoticeUI>(); }
