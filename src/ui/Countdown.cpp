/*
 * Turns the distance between a moment and the server's clock into text, and calls due once when a
 * moment ahead is reached. The text asks now() for its words, while onFrame() watches for the end.
 */
#include "ui/Countdown.h"

#include "core/Format.h"
#include "storage/Database.h"

Countdown::Countdown(Parent parent, Format format, Place place, const TextStyle& style)
    : Piece(parent, place),
      format_(format),
      text_(
          this, [this] { return now(); }, {}, style) {}

void Countdown::set(Value moment, bool isAhead) {
  // Setting the same moment again must not reset told_, or due would be called a second time.
  if (moment_ == moment && isAhead_ == isAhead) return;
  moment_ = moment;
  isAhead_ = isAhead;
  told_ = false;
}

bool Countdown::over() const { return moment_ && isAhead_ && i.d.serverTime >= *moment_; }

std::string Countdown::now() const {
  if (!moment_) return "";
  if (over() && !whenOver.empty()) return whenOver.now(platform());
  Value span = isAhead_ ? *moment_ - i.d.serverTime : i.d.serverTime - *moment_;
  switch (format_) {
    case clock:
      return getCountdownText(span);
    case readable:
      return getReadableCountdownText(span, i.lng);
    case length:
      return getReadableTime(std::max<Value>(span, 0) / kSecond, i.lng);
    case ago:
      return span < kMinute ? i.lng.getText("JustNow") : getTimeStampText(span, i.lng);
  }
  return "";
}

void Countdown::onFrame(float) {
  if (!told_ && over()) {
    // Marked before the call, so that due can set a new moment, which clears told_ again.
    told_ = true;
    if (due) due();
  }
}
