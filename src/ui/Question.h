// A question over everything else, with one answer or two. `UIEngine::confirm` asks it.
#pragma once

#include "core/Good.h"
#include "engine/Button.h"
#include "engine/Cover.h"
#include "ui/Landmark.h"
#include "ui/LongText.h"
#include "ui/PopIn.h"
#include "ui/PopupSheet.h"
#include "ui/ToBeRead.h"

class Question : public Cover {
 public:
  // Without a `no` there is only one answer. A price stands on the yes, which is there only while the player has
  // so much.
  Question(Parent parent, Words question, Words yes, Words no, const Lot& price = {});

  std::optional<bool> answer;

  bool onBack() override {
    answer = false;
    return true;
  }

 protected:
  void update() override;

 private:
  void layOut();
  void checkPrice();
  std::string amountOf(const Lot& price) const;

  PopupSheet sheet_{this};
  PopIn opening_{&sheet_};
  ToBeRead read_{&sheet_, ToBeRead::opened};
  const Words words_;
  LongText question_{&sheet_};
  Button no_, yes_;
  WayOut out_;
  const Lot price_;
  Image paidWith_{&sheet_};  // and the price, where the yes would be
  Text tooMuch_{&sheet_, {}, {}, look::in(look::bad, look::heading)};
};
