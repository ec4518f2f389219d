/*
 * Stamps a copy of a message with the sender's VIP level, nation, name and ID, replacing fields
 * already there.
 */
#include "core/Sender.h"

#include "core/Accounts.h"
#include "core/VIP.h"
#include "storage/Database.h"

BSONObject signedMessage(const DataEngine& i, FieldView message) {
  BSONObject copy = message.ToBSONObject();
  copy["SenderVIPLv"] = getVIPLevel(i.d.db);
  copy["SenderNation"] = i.accounts.getPlayerNation();
  copy["SenderName"] = i.d.username;
  copy["SenderID"] = i.d.uuid;
  return copy;
}
