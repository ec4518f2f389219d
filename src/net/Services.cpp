/*
 * Writes into a request the members that name its service and its asker, and finds the service
 * again from such a request. setHead and serviceOf both go by kIdentityFields, so a row added
 * there changes what is sent as well as what is demanded on reading.
 */
#include "net/Services.h"

namespace {

// One bit may bring several members, as newKeys does, hence a list of pairs and no map. Flags
// without a row, such as wordless, never become a member through this table.
constexpr std::pair<unsigned, std::string_view> kIdentityFields[] = {
    {service::uuid, "uuid"},
    {service::password, "password"},
    {service::username, "username"},
    {service::ubid, "ubid"},
    {service::sessionID, "sessionID"},
    {service::heartbeatInitSession, "heartbeatInitSession"},
    {service::sessionKey, "sessionKey"},
    {service::newKeys, "permKey"},
    {service::newKeys, "memKey"},
    {service::gameSettingsVersion, "gameSettingsVersion"},
};

// Services of one class are told apart by operation or by identity. ServiceHeartbeat has no
// operation: a body with "sessionID" fits heartbeat, one with "heartbeatInitSession" fits
// heartbeatInit.
bool asksFor(FieldView body, const Service& service) {
  if (service.serviceClass.empty() || body["serviceClass"] != service.serviceClass) return false;
  auto [name, value] = service.operation;
  // Identity members need only be present; their values are not compared.
  return (name.empty() || body[name] == value) && std::ranges::all_of(kIdentityFields, [&](auto& field) {
           return !(service.identity & field.first) || body.HasField(field.second);
         });
}

}  // namespace

// serviceOf finds only what is listed here, while setHead works for a service that is not. A new
// service therefore needs its row here too.
std::span<const Service* const> allServices() {
  using namespace service;
  // clang-format off
  static constexpr const Service* kAll[] = {
      &zol, &handshake, &buildtrust, &secureTunnelTest, &getKeys, &getFile, &registerAccount, &autoRegister,
      &login, &loginTest, &bindAccount, &setInvitation, &heartbeat, &heartbeatInit, &confirmMessage,
      &updateTimesand, &updateGem, &uploadSyncData, &updateVIPPoints, &uploadMissionPoints, &getMissionRanks,
      &getRank, &unlockPlayers, &uploadSingularSample, &feedback, &getTranslationList, &uploadTranslation,
      &getArenaMatch, &updateArenaBattleResult, &getExpeditionMatch, &getRandomMatch, &normalBattle,
      &getTargetMatch, &updateBattleResult, &protectStart, &protectOver, &brotherhoodCreate,
      &brotherhoodGetList, &brotherhoodSearch, &applyBrotherhood, &acceptMember, &declineMember, &kickMember,
      &quitBrotherhood, &promoteOfficer, &demoteOfficer, &brotherhoodWantedRequest, &brotherhoodBorrowUnits,
      &brotherhoodAnnounce, &donateToBrotherhood, &brotherhoodTrain, &brotherhoodBarrackUpgrade,
      &brotherhoodUpgradeInventoryV2, &brotherhoodActivateScroll, &brotherhoodSellItem,
      &brotherhoodUpgradeBuff, &getRandomBrotherhoodMatch, &getRandomBrotherhoodMemberMatch,
      &updateBrotherhoodBattleResult, &updateBrotherhoodBattleHandle, &brotherhoodWarStatusCheck,
      &queryCitiesData, &queryCitiesDataByIDs, &uploadCityBattleValue, &uploadCityBattleDetails,
      &donateCivToCouncil, &payRespectToCouncil, &councilActivatePolicy, &initRTSSession, &initRTSData,
      &joinRTSArena, &getRTSArenaStandardData, &rtsDeploy
  };
  // clang-format on
  return kAll;
}

void setHead(BSONObject& body, const Service& service, const BSONObject& who) {
  body["serviceClass"] = service.serviceClass;
  if (!(service.identity & service::noServerName)) body["serverName"] = kServerName;
  if (auto [name, value] = service.operation; !name.empty()) body[name] = value;
  // For getRank the identity is 1 | 2 = 3, so just "uuid" and "password" are copied.
  for (auto [wanted, name] : kIdentityFields)
    if (service.identity & wanted) body[name] = who.at(name);
}

const Service* serviceOf(FieldView body) {
  auto all = allServices();
  // The first row that fits wins, so two rows must not fit the same body.
  auto found = std::ranges::find_if(all, [&](const Service* service) { return asksFor(body, *service); });
  return found == all.end() ? nullptr : *found;
}
