/*
 * Shows a countdown beside a button that ends the wait for gems. until() gives both the same
 * moment, and the price is worked out from the server time whenever it is asked for.
 */
#include "ui/WorkLeft.h"

#include "core/Format.h"
#include "core/GemPrices.h"
#include "storage/Database.h"

// finish_ is declared before left_, so it takes its 230 from inside_ before left_ asks for the
// rest.
WorkLeft::WorkLeft(Parent parent, Place place, Button::Action finish)
    : Piece(parent, place),
      finish_(
          this, [this] { return price(); }, std::move(finish), inside_.right(230)) {
  finish_.picture = "iconGem";
}

void WorkLeft::until(Value moment) {
  moment_ = moment;
  left_.until(moment);
}

std::string WorkLeft::price() const {
  return text("BtnFinishNow") + ": " + getNumberText(calcTimeToGem(i, moment_ - i.d.serverTime), i.lng);
}
