#include "social/Announcement.h"

#include "net/RemoteDatabaseX.h"
#include "tests/core/RulesGame.h"

namespace {

TEST(Announcement, IsForThoseWhomItNamesAndOnlyOnce) {
  struct Case {
    const char* says;  // besides version 2, "News", until now
    const char* shown;
    Value handled = 2;
    const char* player = "{}";
  };
  const Case cases[] = {
      {R"({})", "News"},
      {R"({"clientLngs":["DE","EN"]})", "News"},
      {R"({"announcementMsgEN":"News\nand\\nmore"})", "News\nand\nmore"},
      {R"({"clientLngs":["en"]})", ""},
      {R"({"clientLngs":[]})", ""},
      {R"({"clientVersions":["0.9.0","1.0.0"]})", "News"},
      {R"({"clientVersions":["1.0"]})", ""},
      {R"({"system":["Android"]})", "News"},
      {R"({"system":["iOS"]})", ""},
      {R"({"announcementMsgEN":""})", ""},
      {R"({"announcementValid":1799999999999})", "", 3},
      {R"({})", "", 3, R"({"tutorialFinished":false})"},
      {R"({})", "", 3, R"({"notice":{}})"},
  };
  for (const Case& one : cases) {
    RulesGame game(R"({"playerInfo":{"tutorialFinished":true,"notice":{"n24Finished":true},
                                     "announcementVersion":3}})");
    for (auto [name, value] : BSONObject(one.player)) game.i.d.db["playerInfo"][name] = value;
    BSONObject announcement(
        R"({"announcementVersion":2,"announcementValid":1800000000000,"announcementMsgEN":"News"})");
    for (auto [name, value] : BSONObject(one.says)) announcement[name] = value;
    game.i.r.globalSettings.update(BSONObject{{"globalSettings", BSONObject{{"announcement", announcement}}}},
                                   false);
    EXPECT_EQ(takeAnnouncement(game.i), one.shown) << one.says << one.player;
    EXPECT_EQ(game.at("playerInfo.announcementVersion"), one.handled) << one.says << one.player;
    EXPECT_EQ(takeAnnouncement(game.i), "");
  }
}

}  // namespace
