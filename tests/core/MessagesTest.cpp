#include "core/Messages.h"

#include "core/Membership.h"
#include "tests/core/RulesGame.h"

namespace {

TEST(Messages, OldOnesGoAndNoMoreStayThanAllowed) {
  RulesGame game(R"({"interact": {"messages": []}, "gameSettings": {}})");
  Field messages = game.i.d.db["interact"]["messages"];
  auto come = [&](const char* umid, Value minutesAgo, const char* more) {
    BSONObject message{{"umid", umid}, {"timeStamp", RulesGame::now - minutesAgo * 60'000}};
    message.Merge(BSONObject(more));
    messages.Add(message);
  };
  come("old", 2 * 24 * 60 + 1, "{}");
  come("news", 2 * 24 * 60, "{}");
  come("claimed", 61, R"({"rewardClaimed":true})");
  come("just claimed", 60, R"({"rewardClaimed":true})");
  come("to be claimed", 40 * 60, R"({"rewardClaimed":false})");
  come("a city's", 12 * 60 + 1, R"({"rewardClaimed":false,"msgType":"BroCityRewards"})");
  come("a new city's", 12 * 60, R"({"rewardClaimed":false,"msgType":"BroCityRewards"})");
  auto left = [&] {
    trimMessages(game.i);
    std::string all;
    for (FieldView message : messages) all += message["umid"].text() + ", ";
    return all;
  };
  EXPECT_EQ(left(), "news, just claimed, to be claimed, a new city's, ");
  game.i.d.db["gameSettings"]["messageTrim"] = 2;
  EXPECT_EQ(left(), "to be claimed, a new city's, ");
}

TEST(Membership, OnlyTheBrotherhoodOfNowCounts) {
  RulesGame game(R"({"playerInfo": {"uuid": "me"}, "interact": {"ubid": "b1"},
                     "brotherhood": {"members": {"me": {"president": 1}, "Ann": {"officer": 1}, "Bo": {"officer": 0}}}})");
  DataEngine& i = game.i;
  EXPECT_TRUE(isPlayerInBrotherhood(i) && isPresident(i) && isOfficer(i, "Ann"));
  EXPECT_FALSE(isOfficer(i) || isPresident(i, "Ann") || isOfficer(i, "Bo") || isOfficer(i, "nobody"));
  i.d.db["interact"]["ubid"] = "";
  EXPECT_FALSE(isPlayerInBrotherhood(i) || isPresident(i) || isOfficer(i, "Ann"));
}

}  // namespace
