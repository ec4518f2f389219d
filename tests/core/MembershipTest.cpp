/*
 * Goes through combinations of membership, rank and badges: without a ubid nothing is news, chat
 * is news for any member, and applicants are news for officers only.
 */
#include "core/Membership.h"

#include "tests/core/RulesGame.h"

namespace {

TEST(Membership, NewsOfTheBrotherhoodAreForItsMembers) {
  struct Case {
    const char* ubid;
    int officer;
    bool chat, applicant, hasNews;
  };
  const Case cases[] = {
      {"", 1, true, true, false},   {"b", 0, false, false, false}, {"b", 0, true, false, true},
      {"b", 0, false, true, false}, {"b", 1, false, true, true},
  };
  RulesGame game(R"({"playerInfo":{"uuid":"u"}})");
  for (const Case& one : cases) {
    game.i.d.db["interact"] = BSONObject{{"ubid", one.ubid}};
    // The player "u" stays listed as a member even in the case with an empty ubid, so that case
    // shows that the list alone doesn't make him one.
    game.i.d.db["brotherhood"] =
        BSONObject{{"members", BSONObject{{"u", BSONObject{{"officer", one.officer}}}}}};
    game.i.badges.newBroChatReceived = one.chat;
    game.i.badges.newBroApplicant = one.applicant;
    EXPECT_EQ(hasBrotherhoodNews(game.i), one.hasNews)
        << one.ubid << one.officer << one.chat << one.applicant;
  }
}

}  // namespace
