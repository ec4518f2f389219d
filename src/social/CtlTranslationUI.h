// The player betters texts of his language, one after the other, and is thanked with gems.
#pragma once

#include "ui/CensoredField.h"
#include "ui/IconAmount.h"
#include "ui/Panel.h"

// Shows a text in English beside its present translation, with a field below for a better one.
// Members are initialised in the order they stand here and later ones are built from earlier ones,
// such as target_ from titles_ and the contents from their sheets, so lines cannot be swapped
// freely.
class CtlTranslationUI : public Panel {
 public:
  explicit CtlTranslationUI(UIEngine& u);

  void about(std::deque<std::string> keys);  // of the texts

 private:
  void next();
  void reward();
  void update() override { gems_.set(gems()); }
  void showText();
  Value gems() const;

  // Empty means done: the thanks and ok_ then take the place of the sheets, the field and next_.
  std::deque<std::string> translationList_;  // the first one is shown

  Room titles_ = page.top(32);
  Text enTitle_{this, "English", titles_.rest().column(0, 2), look::heading};
  Room target_ = titles_.rest().column(1, 2);
  IconAmount gems_{this, "iconGem", target_.right(92), look::heading};
  Text targetTitle_{this, std::string(i.lng.language().name), target_.rest(), look::heading};
  struct Sheet : Node {
    using Node::Node;
    void draw(Canvas& canvas) override { canvas.box({0, 0, box().w, box().h}, look::rowLight, look::round); }
  };
  Place texts_ = page.top(220), inside_ = Place::inside({16, 12, 16, 12});
  Sheet enSheet_{this, texts_.column(0, 2)}, targetSheet_{this, texts_.column(1, 2)};
  Text enContent_{&enSheet_, "", inside_}, targetContent_{&targetSheet_, "", inside_};
  Text thanks_{this, "TranslationThanks"_t, texts_, look::centred(look::body)};  // after the last one
  CensoredField translation_{this, "InputTranslationHint"_t, page.top(look::touch), 500};
  // Shared by next_ and ok_, which showText never shows together.
  Place act_ = page.bottom({240, look::line});
  Button next_{this, "NextBtn"_t, [this] { next(); }, act_, look::yes};
  Button ok_{this, "Sure"_t, [this] { u.unsetPopupUI(); }, act_, look::yes};
};
