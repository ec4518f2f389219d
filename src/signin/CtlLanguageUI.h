// The language of the game, for who has not signed in yet.
#pragma once

#include "ui/CtlChangeLng.h"
#include "ui/Panel.h"

class CtlLanguageUI : public Panel {
 public:
  explicit CtlLanguageUI(UIEngine& u) : Panel(u, "LanguageSetting"_t, {620, 412}) {}

  CtlChangeLng choice{this, {20, 80}};
};
