/*
 * Decides whether the server's announcement is due for this player and returns its text. The early
 * refusals leave its version unrecorded, so it can still come up later. Past them, the version is
 * recorded and saved first, and only then is the audience checked: someone it isn't meant for is
 * not considered again until the version changes.
 */
#include "social/Announcement.h"

#include "core/StartOptions.h"
#include "engine/Platform.h"
#include "engine/Utf8.h"
#include "net/RemoteDatabaseX.h"
#include "storage/Database.h"
#include "storage/LngManager.h"

namespace {

// A list that is not there is for everybody; an empty one is for nobody.
bool isFor(FieldView list, std::string_view who) {
  return !list || std::ranges::any_of(list, [&](FieldView entry) { return entry == who; });
}

}  // namespace

std::string takeAnnouncement(DataEngine& i) {
  Field playerInfo = i.d.db["playerInfo"];
  // Before both beginner steps are finished the version stays unrecorded, so the announcement
  // waits for him.
  if (!playerInfo["tutorialFinished"].b() || !playerInfo["notice"]["n24Finished"].b()) return "";
  const GlobalSettings& told = i.r.globalSettings;
  if (playerInfo["announcementVersion"] == told.announcementVersion) return "";
  if (told.announcementValid < i.d.serverTime) return "";

  i.platform.log.info("发现新公告版本 ", told.announcementVersion);
  playerInfo["announcementVersion"] = told.announcementVersion;
  i.d.syncLocalDB();
  FieldView announcement = told.all["announcement"];
  // Language, client version and system must all admit him; one empty list is enough to shut
  // everybody out.
  bool isForHim = isFor(announcement["clientLngs"], i.lng.lngName()) &&
                  isFor(announcement["clientVersions"], i.options.link.clientVersion) &&
                  isFor(announcement["system"], RemoteDatabaseX::system);
  if (!isForHim) return "";
  return withLines(told.announcementMsg({i.lng.lngName()}));
}
