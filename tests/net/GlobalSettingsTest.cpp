/*
 * Checks how the settings take in the server's messages: what a message leaves out stays as it
 * was, and with true as second argument maintenance is passed over while the announcement is still
 * taken.
 */
#include "net/GlobalSettings.h"

#include <gtest/gtest.h>

namespace {

TEST(GlobalSettings, KeepWhatTheServerToldLast) {
  GlobalSettings settings;
  const BSONObject naked(R"({"globalSettings":{"globalStatus":false,"maintainHours":5,"refreshHourLeft":2,
      "announcement":{"announcementVersion":3,"announcementValid":1893456000000,
                      "announcementMsgEN":"Hello","announcementMsgDE":"Hallo"}}})");
  settings.update(naked, true);
  EXPECT_EQ(settings.announcementMsg({"DE"}), "Hallo");
  EXPECT_EQ(settings.announcementMsg({"FR", "DE"}), "Hallo");
  // Neither language has a text, so the English one serves.
  EXPECT_EQ(settings.announcementMsg({"FR", "ES"}), "Hello");
  EXPECT_EQ(settings.announcementValid, 1893456000000);
  EXPECT_TRUE(settings.globalStatus);  // maintenance is ignored
  EXPECT_EQ(settings.refreshHourLeft, 0);

  settings.update(naked, false);
  EXPECT_FALSE(settings.globalStatus);
  // Arrives as a number and is kept as text.
  EXPECT_EQ(settings.maintainHours, "5");
  EXPECT_EQ(settings.refreshHourLeft, 2);

  settings.update(BSONObject{{"c", "bluebird"}}, false);
  EXPECT_FALSE(settings.globalStatus);
  settings.update(BSONObject(R"({"globalSettings":{"globalStatus":true}})"), false);
  EXPECT_TRUE(settings.globalStatus);
  // The last message had no announcement, so the earlier one stays.
  EXPECT_EQ(settings.announcementVersion, 3);
}

}  // namespace
