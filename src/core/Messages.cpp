#include "core/Messages.h"

#include "storage/Database.h"

namespace {

constexpr Value kHour = 3'600'000;

Value lifeOf(FieldView message) {
  if (message["rewardClaimed"].b()) return kHour;
  if (message["rewardClaimed"] && message["msgType"] == "BroCityRewards") return 12 * kHour;
  return 48 * kHour;
}

}  // namespace

void trimMessages(DataEngine& i) {
  Field messages = i.d.db["interact"]["messages"];
  for (Value n = messages.Count(); n-- > 0;) {
    FieldView message = messages[n];
    if (message["timeStamp"].GetNumber() < i.d.serverTime - lifeOf(message)) messages.RemoveAt(n);
  }
  Value most = i.d.db["gameSettings"]["messageTrim"].GetNumber(messages.Count());
  while (messages.Count() > std::max<Value>(0, most)) messages.RemoveAt(0);
}
