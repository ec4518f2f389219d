/*
 * Brings a player into the game and changes who he is. Registration and login each ask the server
 * once, through signIn; getKeys and loginAgain use insist, which keeps asking until the answer is
 * clear. Any answer that carries a player ends in takePlayer, which checks it before it replaces
 * the data in memory. A guest's new name goes through bind, after the wish for it has been stored,
 * so that askForWish can repeat it later. Refusals are shown by showErrorInfo.
 */
#include "core/Accounts.h"

#include "core/Analytics.h"
#include "core/Ask.h"
#include "core/BattleReports.h"
#include "core/Daylight.h"
#include "core/Membership.h"
#include "core/Messages.h"
#include "core/Path.h"
#include "core/StartOptions.h"
#include "core/Sync.h"
#include "core/TimeService.h"
#include "net/Masked.h"
#include "net/RemoteDatabaseX.h"
#include "storage/Database.h"
#include "storage/LngManager.h"

namespace {
// Reasons of the server that have a text of their own.
constexpr std::array kKnownReasons = {
    "usernameTaken",      "serviceUnavailable", "authenticationFailed", "verificationFailed",
    "alreadyBind",        "BroNotAllowed",      "BroNoVacancy",         "BroManageWait",
    "BroNameTaken",       "BroApplicantGone",   "AttackTimeMissed",     "AllianceMemberOnly",
    "DeployPlayerTSHint", "SCDonateBroNotIn",   "PolicyLeaderHint",     "TryLater",
    "TooManyTries",       "BroWarClosed",       "BroWarNoChance",       "BroRevengeTaken",
    "BroUnitsGone",       "BorrowNeedEmpty"};
constexpr double kPause = 3;  // seconds, before the game asks again

// His brotherhood knows the player by his name, and is of the nation of its president.
void renameMember(DataEngine& i) {
  // Changes only the copy of the brotherhood in his own data. It reads i_.d.username, so the new
  // name has to be there before.
  if (!isPlayerInBrotherhood(i)) return;
  Field brotherhood = i.d.db["brotherhood"];
  putAt(brotherhood, "members.#.memberName", i.d.username, i.d.uuid);
  if (!isPresident(i)) return;
  brotherhood["president"] = i.d.username;
  brotherhood["brotherhoodNation"] = i.accounts.getPlayerNation();
}

// No server knows which cities he has chosen.
void keepFavourites(FieldView from, Field player) {
  for (std::string_view list : {"fav", "favList"})
    if (FieldView chosen = from["citiesCache"][list]) putAt(player, "citiesCache.#", chosen, list);
}

}  // namespace

BSONObject Accounts::parametersOf(const NewAccount& account) {
  return {{"username", account.username},
          {"password", account.password},
          {"invitationCode", account.invitationCode},
          {"nation", account.nation},
          {"longitude", account.longitude},
          {"latitude", account.latitude}};
}

// --- The player of this device comes back

// Until the server lets him in, or does not know him.
RoutineOf<BSONObject> Accounts::insist(const Service& service, BSONObject parameters) {
  Waiting cover = i_.shell.wait();  // one wait, and so it has an end
  while (true) {
    // The parameters are copied, not moved, because the next round sends them again.
    auto answer = co_await ask(i_, service, parameters);
    // Only a success or an unknown account ends the loop. Any other refusal is shown and asked
    // again after the pause; if there was no answer at all, nothing is shown here.
    if (answer && ((*answer)["request"] == "success" || isUnknown(*answer))) co_return *std::move(answer);
    if (answer) showErrorInfo(*answer);
    co_await seconds(kPause);
  }
}

RoutineOf<bool> Accounts::getKeys() {
  BSONObject answer = co_await insist(service::getKeys, {});
  const Account his{i_.d.uuid, i_.d.username, i_.d.password};
  // The device may know the same player under another name and password. If the server knows
  // neither pair, the first one is put back, so a failed try leaves the identity as it was.
  if (auto other = i_.localAccounts.otherName(his, i_.d.folder); other && isUnknown(answer)) {
    i_.d.username = other->username;
    i_.d.password = other->password;
    answer = co_await insist(service::getKeys, {});
    if (isUnknown(answer)) {
      i_.d.username = his.username;
      i_.d.password = his.password;
    }
  }
  // Shows nothing after a success, since showErrorInfo passes over all but "failed".
  showErrorInfo(answer);
  co_return answer["request"] == "success";
}

RoutineOf<bool> Accounts::loginAgain() {
  BSONObject parameters{{"username", i_.d.username}, {"password", i_.d.password}};
  BSONObject answer = co_await insist(service::login, std::move(parameters));
  co_return takePlayer(std::move(answer));
}

// --- A player comes

RoutineOf<bool> Accounts::registerAccount(NewAccount account) {
  return signIn(service::registerAccount, parametersOf(account));
}

RoutineOf<bool> Accounts::autoRegister() {
  return signIn(service::autoRegister, {{"clientLng", i_.lng.lngName()}});
}

RoutineOf<bool> Accounts::login(std::string username, std::string password) {
  return signIn(service::login, {{"username", username}, {"password", password}});
}

RoutineOf<bool> Accounts::signIn(const Service& service, BSONObject parameters) {
  auto answer = co_await ask(i_, service, std::move(parameters));
  if (!answer) co_return false;
  co_return takePlayer(*std::move(answer));
}

// Every check comes before the first change, so a refusal leaves the present player untouched.
// After that the order counts: the folder is settled and the old data are read before setPlayer
// replaces them.
bool Accounts::takePlayer(BSONObject answer) {
  FieldView player = answer["player"];
  std::string uuid = player["playerInfo"]["uuid"].str();
  if (answer["request"] == "success" && !isPlainName(uuid)) answer["request"] = "failed";  // this is nobody
  if (answer["request"] != "success") {
    showErrorInfo(answer);
    return false;
  }
  auto folder = i_.localAccounts.folderFor(uuid, i_.d.folder, i_.d.uuid);
  if (folder != i_.d.folder) i_.lng.changeFolder(i_.d.folder = folder);
  i_.sync.forgetSpendings();
  i_.t.restart();
  XSONObject data = player.ToXSONObject();
  FieldView known = i_.d.db;
  // Reports and favourites are carried over only if the same player comes back; otherwise the new
  // one would get those of the player before him.
  if (known["playerInfo"]["uuid"] != uuid) known = {};
  // Has to come before setPlayer, because known is a view of the data that it replaces.
  keepAttackReports(known, data);
  keepFavourites(known, data);
  i_.d.setPlayer(std::move(data), i_.r.aeskey);
  trimMessages(i_);  // of what he is done with on another device
  signedIn = true;
  return true;
}

// --- Names and further accounts

// Once the server has done it, the old password opens nothing, also if the answer gets lost: so the new one is on
// the disk before he asks.
RoutineOf<bool> Accounts::bindAccount(NewAccount account) {
  BSONObject wish = parametersOf(account);
  wish["uuid"] = i_.d.uuid;
  const Account before{i_.d.uuid, i_.d.username, i_.d.password};
  // If the wish can't be stored, the server is not asked at all, for a lost answer would then
  // leave him without the new password.
  if (!i_.localAccounts.keepWish(wish, before, i_.d.folder)) {
    i_.shell.toast(i_.lng.getText("StorageFull"), "red");
    co_return false;
  }
  co_return co_await bind(std::move(wish));
}

Routine Accounts::askForWish() {
  auto wish = i_.localAccounts.wish(i_.d.uuid, i_.d.folder);
  Field playerInfo = i_.d.db["playerInfo"];
  // The wish is done with only when the name is his and he is no longer marked as a guest. If
  // either is not so, the server is asked again.
  if (!wish || ((*wish)["username"] == i_.d.username && !playerInfo["isAuto"].b())) co_return;  // he has it
  playerInfo["username"] = i_.d.username;
  playerInfo["password"] = i_.d.password;
  playerInfo["isAuto"] = true;  // for the server, which may have forgotten that he had a name
  co_await bind(*std::move(wish));
}

// Without an answer the wish stays stored, since the server may have carried it out. A refusal
// settles it, so it is forgotten. After a success it may stay, as askForWish sees that he has the
// name.
RoutineOf<bool> Accounts::bind(BSONObject wish) {
  Waiting cover = i_.shell.wait();
  auto answer = co_await ask(i_, service::bindAccount, std::move(wish));
  if (!answer) co_return false;
  if ((*answer)["request"] != "success") {
    i_.localAccounts.forgetWish(i_.d.folder);
    showErrorInfo(*answer);
    co_return false;
  }
  Field playerInfo = i_.d.db["playerInfo"];
  // Taken from the answer and not from the wish, so that the data hold what the server has
  // accepted.
  for (const char* name : {"username", "password", "nation", "isAuto"}) playerInfo[name] = (*answer)[name];
  playerInfo["location"] =
      BSONObject{{"longitude", (*answer)["longitude"]}, {"latitude", (*answer)["latitude"]}};
  sunInfo(i_);
  // Until here only playerInfo has the new name, while renameMember reads i_.d.username; so the
  // identity is taken over between the two.
  i_.d.takeIdentity();
  renameMember(i_);
  i_.d.timer = 0;
  i_.shell.toast(i_.lng.getText("BindSuccess"), "green");
  co_await i_.d.save();
  co_return true;
}

// Signs nobody in: the player in memory stays, and only the name, password and uuid of the other
// account are written to this device.
RoutineOf<bool> Accounts::loginTest(std::string username, std::string password) {
  BSONObject parameters{{"username", username}, {"password", password}};
  auto answer = co_await ask(i_, service::loginTest, std::move(parameters));
  if (!answer) co_return false;
  Account account{(*answer)["uuid"].str(), (*answer)["username"].str(), (*answer)["password"].str(), false};
  // The uuid also names what is written below, so one that is not a plain name counts as a
  // refusal.
  if ((*answer)["request"] == "success" && !isPlainName(account.uuid)) (*answer)["request"] = "failed";
  if ((*answer)["request"] != "success") {
    showErrorInfo(*answer, "authenticationFailed");
    co_return false;
  }
  // An account that is already known is a success without any writing. For a new one, writeAuth
  // comes first, and if it fails the account is not entered by set.
  if (!i_.localAccounts.contains(account.uuid)) {
    if (!i_.localAccounts.writeAuth(account, account.uuid) || !i_.localAccounts.set(account, account.uuid))
      co_return false;
  }
  co_return true;
}

// --- Refusals

void Accounts::showErrorInfo(FieldView answer, std::string_view otherwise) {
  if (i_.options.allowDebug) i_.platform.log.info("error info: " + masked(answer));
  if (answer["request"] != "failed") return;
  std::string reason = answer["failReason"].text();
  if (reason.empty()) {
    i_.analytics.event("UnknownError", "", "unknownError", 1);
  } else {
    i_.analytics.event("KnownError", "", reason, 1);
  }
  // Stops the game instead of showing a toast, so it is handled before the list of known reasons
  // is searched.
  if (reason == "multiLogin") return i_.r.stop(i_.lng.getText("multiLogin"));
  // "TryLater" shows its own text. A reason outside the list shows `otherwise`, though the event
  // above has recorded it as the server gave it.
  bool known = std::ranges::find(kKnownReasons, reason) != kKnownReasons.end();
  i_.shell.toast(i_.lng.getText(known ? reason : otherwise), "red");
}

std::string Accounts::getPlayerNation() const { return i_.d.db["playerInfo"]["nation"].str(); }
