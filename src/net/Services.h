// What the game server can be asked for, a row for each service. Client and server share this table. A
// feature adds what else a request of its own carries, and takes the answer:
//
//   i.r.fields(service::getRank, [this](BSONObject& body) { body["nation"] = nation(); });
//   i.r.answer(service::getRank, [this](BSONObject a, Handled) { keep(std::move(a)); });
#pragma once

#include "datatree/BSONObject.h"

struct Service {
  // What a request tells about who asks; the link fills it in.
  enum Identity : unsigned {
    uuid = 1,
    password = 2,
    username = 4,
    ubid = 8,
    sessionID = 16,
    heartbeatInitSession = 32,  // the session identifier again, from whoever begins a session
    sessionKey = 64,
    newKeys = 128,  // "permKey" and "memKey", made for this one request
    gameSettingsVersion = 256,
    noServerName = 512,
    newIdentity = 1024,  // the answer changes who asks: what follows waits until it is handled
    wordless = 2048,     // an answer that tells neither a "request" nor a "failReason" is a success
  };
  // When a request is dropped because one like it still waits.
  enum Queue { ifNew, ifAlone, always };  // like it: with equal parameters, with any, none is

  std::string_view name;
  std::string_view serviceClass;  // none: a stage in which the session begins
  unsigned identity = 0;
  Queue queue = ifNew;
  // Where one class serves several operations: a member that tells them apart, and its value.
  std::pair<std::string_view, std::string_view> operation = {};
  // The member in which the parameters travel whole. None: their members are members of the request.
  std::string_view parameters = {};

  friend bool operator==(const Service& a, const Service& b) { return a.name == b.name; }
};

inline constexpr std::string_view kServerName = "TarnwickGeneric";

namespace service {

using enum Service::Identity;
using enum Service::Queue;
inline constexpr unsigned account = uuid | password, named = account | username, member = account | ubid,
                          namedMember = named | ubid;

// clang-format off
inline constexpr Service
    // The session, accounts and data files.
    zol                 {"zol", ""},
    handshake           {"handshake", ""},
    buildtrust          {"buildtrust", ""},
    secureTunnelTest    {"secureTunnelTest", "ServiceTunnelTest", noServerName},
    getKeys             {"getKeys", "ServiceGetKey", account},
    getFile             {"getFile", "ServiceGetFile", 0, always},
    registerAccount     {"register", "ServiceRegister", heartbeatInitSession | newKeys | newIdentity},
    autoRegister        {"autoRegister", "ServiceAutoRegister", heartbeatInitSession | newKeys | noServerName | newIdentity},
    login               {"login", "ServiceLogin", heartbeatInitSession | newIdentity},  // name and password are parameters
    loginTest           {"loginTest", "ServiceLoginTest"},                // here too
    bindAccount         {"bindAccount", "ServiceBindAccount", uuid | newIdentity},
    setInvitation       {"setInvitation", "ServiceSetInvitation", account},

    // The heartbeat, counters, ranks and texts.
    heartbeat           {"heartbeat", "ServiceHeartbeat", account | sessionID | gameSettingsVersion, ifAlone},
    heartbeatInit       {"heartbeatInit", "ServiceHeartbeat", account | heartbeatInitSession | gameSettingsVersion, ifAlone},
    confirmMessage      {"confirmMessage", "ServiceConfirmMessage", account | wordless, ifNew, {}, "confirmedMessages"},
    updateTimesand      {"updateTimesand", "ServiceUpdateTimesand", account | wordless},
    updateGem           {"updateGem", "ServiceUpdateGem", account | wordless, always},
    uploadSyncData      {"uploadSyncData", "ServiceUploadSyncData", account | wordless, always},
    updateVIPPoints     {"updateVIPPoints", "ServiceUpdateVIPPoints", account | wordless, always},
    uploadMissionPoints {"uploadMissionPoints", "ServiceUploadMissionPoints", account | wordless, always, {}, "missionPoints"},
    getMissionRanks     {"getMissionRanks", "ServiceGetMissionRanks", account},
    getRank             {"getRank", "ServiceGetRank", account},
    unlockPlayers       {"unlockPlayers", "ServiceUnlockPlayers", account | wordless, ifNew, {}, "playerUnlockList"},
    uploadSingularSample{"uploadSingularSample", "ServiceUploadSingularSample", wordless, ifNew, {}, "sample"},
    feedback            {"feedback", "ServiceFeedback", namedMember | wordless, always},
    getTranslationList  {"getTranslationList", "ServiceGetTranslationList", uuid, always},
    uploadTranslation   {"uploadTranslation", "ServiceUploadTranslation", uuid | wordless, always},

    // Battles and protection.
    getArenaMatch          {"getArenaMatch", "ServiceArenaMatch", account},
    updateArenaBattleResult{"updateArenaBattleResult", "ServiceUploadArenaBattleFinale", account, ifNew, {}, "battleFinale"},
    getExpeditionMatch     {"getExpeditionMatch", "ServiceGetExpeditionMatch", account},
    getRandomMatch         {"getRandomMatch", "ServiceRandomMatch", account},
    normalBattle           {"normalBattle", "ServiceBattle", member},
    getTargetMatch         {"getTargetMatch", "ServiceTargetMatch", member},
    updateBattleResult     {"updateBattleResult", "ServiceUploadMatchBattleFinale", account | wordless, ifNew, {}, "battleFinale"},
    protectStart           {"protectStart", "ServiceProtect", account, ifNew, {"mode", "start"}},
    protectOver            {"protectOver", "ServiceProtect", account | wordless, ifNew, {"mode", "over"}},

    // Brotherhoods.
    brotherhoodCreate             {"brotherhoodCreate", "ServiceBrotherhoodRegister", named},
    brotherhoodGetList            {"brotherhoodGetList", "ServiceBrotherhoodGetList", named},
    brotherhoodSearch             {"brotherhoodSearch", "ServiceBrotherhoodSearch", named},
    applyBrotherhood              {"applyBrotherhood", "ServiceBrotherhoodApply", account | wordless},  // "ubid" is a parameter
    acceptMember                  {"acceptMember", "ServiceBrotherhoodOperation", member | wordless, always, {"mode", "accept"}},
    declineMember                 {"declineMember", "ServiceBrotherhoodOperation", member | wordless, always, {"mode", "decline"}},
    kickMember                    {"kickMember", "ServiceBrotherhoodOperation", member | wordless, ifNew, {"mode", "kick"}},
    quitBrotherhood               {"quitBrotherhood", "ServiceBrotherhoodOperation", member, ifNew, {"mode", "quit"}},
    promoteOfficer                {"promoteOfficer", "ServiceBrotherhoodOperation", member, ifNew, {"mode", "promote"}},
    demoteOfficer                 {"demoteOfficer", "ServiceBrotherhoodOperation", member, ifNew, {"mode", "demote"}},
    brotherhoodWantedRequest      {"brotherhoodWantedRequest", "ServiceBrotherhoodOperation", member | wordless, always, {"mode", "wanted"}, "wantedItem"},
    brotherhoodBorrowUnits        {"brotherhoodBorrowUnits", "ServiceBrotherhoodOperation", member | wordless, always, {"mode", "borrowUnits"}},
    brotherhoodAnnounce           {"brotherhoodAnnounce", "ServiceBrotherhoodAnnounce", namedMember},
    donateToBrotherhood           {"donateToBrotherhood", "ServiceBrotherhoodDonation2", namedMember, ifNew, {}, "donationInfo"},
    brotherhoodTrain              {"brotherhoodTrain", "ServiceBrotherhoodTrain", namedMember, ifNew, {}, "trainCostData"},
    brotherhoodBarrackUpgrade     {"brotherhoodBarrackUpgrade", "ServiceBrotherhoodBarrackUpgrade", namedMember, always, {}, "upgradeData"},
    brotherhoodUpgradeInventoryV2 {"brotherhoodUpgradeInventoryV2", "ServiceBrotherhoodUpgradeInventory", namedMember | wordless, always},
    brotherhoodActivateScroll     {"brotherhoodActivateScroll", "ServiceBrotherhoodActivateScroll2", namedMember | wordless, always, {}, "scrollActivateData"},
    brotherhoodSellItem           {"brotherhoodSellItem", "ServiceBrotherhoodSellItem", namedMember, ifNew, {}, "sellInventoryItem"},
    brotherhoodUpgradeBuff        {"brotherhoodUpgradeBuff", "ServiceBrotherhoodUpgradeBuff", namedMember, always, {}, "upgradeBuff"},
    getRandomBrotherhoodMatch     {"getRandomBrotherhoodMatch", "ServiceBrotherhoodRandomMatch", member},
    getRandomBrotherhoodMemberMatch{"getRandomBrotherhoodMemberMatch", "ServiceBrotherhoodRandomMemberMatch", member},
    updateBrotherhoodBattleResult {"updateBrotherhoodBattleResult", "ServiceUploadBrotherhoodBattleFinale", member | wordless, ifNew, {}, "battleFinale"},
    updateBrotherhoodBattleHandle {"updateBrotherhoodBattleHandle", "ServiceBrotherhoodBattleResult", member | wordless, ifNew, {"mode", "brotherhood"}},
    brotherhoodWarStatusCheck     {"brotherhoodWarStatusCheck", "ServiceBrotherhoodWarStatusCheck", member | wordless},

    // Cities, council and world war.
    queryCitiesData         {"queryCitiesData", "ServiceGetCitiesData", namedMember, ifNew, {}, "query"},
    queryCitiesDataByIDs    {"queryCitiesDataByIDs", "ServiceGetCitiesDataByIDs", namedMember, always, {}, "query"},
    uploadCityBattleValue   {"uploadCityBattleValue", "ServiceUploadCityBattleValue", namedMember | wordless, always},
    uploadCityBattleDetails {"uploadCityBattleDetails", "ServiceUploadCityBattleDetails3", namedMember | wordless, always},
    donateCivToCouncil      {"donateCivToCouncil", "ServiceCouncilDonateCiv", namedMember, always},
    payRespectToCouncil     {"payRespectToCouncil", "ServiceCouncilDonateRespect", namedMember, always},
    councilActivatePolicy   {"councilActivatePolicy", "ServiceCouncilActivatePolicy", namedMember, always},

    // The real-time map.
    initRTSSession          {"initRTSSession", "ServiceInitRTSSession", uuid | sessionKey},
    initRTSData             {"initRTSData", "ServiceRTSOperation", account, ifNew, {"cmd", "getAvailableArenaList"}},
    joinRTSArena            {"joinRTSArena", "ServiceRTSOperation", account, ifNew, {"cmd", "joinArena"}},
    getRTSArenaStandardData {"getRTSArenaStandardData", "ServiceRTSOperation", account, ifNew, {"cmd", "getRTSArenaStandardData"}},
    rtsDeploy               {"rtsDeploy", "ServiceRTSOperation", account, ifNew, {"cmd", "rtsDeploy"}, "marchData"};
// clang-format on

}  // namespace service

std::span<const Service* const> allServices();
// Puts into a request what says which service it asks for, and those members of `who` that the service wants.
void setHead(BSONObject& body, const Service& service, const BSONObject& who);
// The service that a request asks for. Nothing if there is
// no such service, or if the request does not tell who asks.
const Service* serviceOf(FieldView body);
