#include "core/Sender.h"

#include "core/Accounts.h"
#include "core/VIPLevel.h"
#include "storage/Database.h"

BSONObject signedMessage(const DataEngine& i, FieldView message) {
  BSONObject copy = message.ToBSONObject();
  copy["SenderVIPLv"] = getVIPLevelByPoints(i.d.db["gameSettings"]["vip"],
                                            i.d.db["playerInfo"]["vip"]["currentPoints"].GetNumber());
  copy["SenderNation"] = i.accounts.getPlayerNation();
  copy["SenderName"] = i.d.username;
  copy["SenderID"] = i.d.uuid;
  return copy;
}
