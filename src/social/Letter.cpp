/*
 * Turns the record of a letter into a title and a body in the player's language. wordsOf looks up
 * the msgType in kKinds; the row found names two texts and up to three parts, which said() makes
 * from the letter and which fill the body by position. A NationMission letter skips the table, and
 * a letter of no known kind is logged and shown with its own words.
 */
#include "social/Letter.h"

#include "core/Cities.h"
#include "core/Format.h"
#include "engine/Fonts.h"
#include "engine/Platform.h"
#include "engine/Utf8.h"
#include "storage/LngManager.h"

namespace {

std::string city(const DataEngine& i, FieldView letter) {
  return i.cities.getCityName(i.lng, letter["ucid"].text());
}

// A part has a member, or an empty member and a function. BroCityRewards, for example, fills its
// first place with winnerName, its second with the city found by ucid, and leaves its third empty.
constexpr LetterKind kKinds[] = {
    {"AcceptInvitation", "MsgAcceptInvitationTitle", "MsgAcceptInvitationContent"},
    {"InvitePlayer", "MsgInvitePlayerTitle", "MsgInvitePlayerContent"},
    {"PromoteToOfficer", "MsgPromoteToOfficerTitle", "MsgPromoteToOfficerContent"},
    {"PromoteToLeader", "MsgPromoteToLeaderTitle", "MsgPromoteToLeaderContent"},
    {"BroJoined", "MsgBroJoinedTitle", "MsgBroJoinedContent"},
    {"SoloMission", "MsgSoloMissionTitle", "MsgSoloMissionContent", {{{"rank"}}}},
    {"BroMission",
     "MsgBroMissionTitle",
     "MsgBroMissionContent",
     {{{"rank"}, {"moneyRewards"}, {"materialRewards"}}}},
    {"CityOccupied", "MsgCityOccupiedTitle", "MsgCityOccupiedContent", {{{"", city}}}},
    {"CityRankRewards", "CityRankRewardsTitle", "CityRankRewardsContent", {{{"", city}}}},
    {"BroCityRewards", "BroCityRewardsTitle", "BroCityRewardsContent", {{{"winnerName"}, {"", city}}}},
    {"BroPurchaseRewards", "BroPurchaseRewardsTitle", "BroPurchaseRewardsContent", {{{"username"}}}},
};

// Green, and as somebody typed it.
std::string said(const DataEngine& i, const LetterKind::Part& part, FieldView letter) {
  // The unused parts of a row end here, so wordsOf can hand over three values whatever the kind.
  if (part.member.empty() && !part.say) return "";
  FieldView member = letter[part.member];
  return getGreenText(part.say            ? plain(part.say(i, letter))
                      : member.IsNumber() ? getNumberText(member.GetNumber(), i.lng)
                                          : plain(member.text()));
}

}  // namespace

LetterWords wordsOf(const DataEngine& i, FieldView letter) {
  std::string type = letter["msgType"].text();
  // The device has written this one itself, colours and all.
  if (type == "NationMission") return {letter["title"].text(), withLines(letter["msg"].text())};
  // The msgType has to match exactly. If two rows had the same one, the first would win.
  auto kind = std::ranges::find(kKinds, type, &LetterKind::msgType);
  if (kind == std::end(kKinds)) {
    i.platform.log.info("unknown msgType ", type);
    auto own = [&](const char* member) {
      std::string words = withLines(letter[member].text());
      return words.empty() ? words : plain(words);
    };
    return {own("title"), own("content")};
  }
  const auto& parts = kind->parts;
  std::string content = i.lng.getText(
      kind->content, {said(i, parts[0], letter), said(i, parts[1], letter), said(i, parts[2], letter)});
  return {i.lng.getText(kind->title), withLines(std::move(content))};
}
