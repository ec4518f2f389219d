/*
 * Declares a function on the UI engine, for which a forward declaration is enough.
 */
#pragma once

class UIEngine;

void addSignInPanels(UIEngine& u);
