// Words that can be of any length: short ones stand in the middle of their place, long ones scroll in it.
//
//   LongText notice_{this, page.rest(), "UpgradeNotice"_t};
#pragma once

#include "engine/ScrollView.h"
#include "engine/Text.h"

class LongText : public ScrollView {
 public:
  explicit LongText(Parent parent, Place place = {}, Words words = {},
                    const TextStyle& style = look::centred(look::body))
      : ScrollView(parent, place), words_(&content, std::move(words), {}, style) {}

  void set(Words words) { words_.set(std::move(words)); }

  Size wish(float width) const override { return words_.wish(width); }

 protected:
  void onShown() override { toStart(); }
  void arrange() override {
    const Size here = boxNow().size();
    content.margins.top = std::max(0.f, here.h - words_.wish(here.w).h) / 2;
    ScrollView::arrange();
  }

 private:
  Text words_;
};
