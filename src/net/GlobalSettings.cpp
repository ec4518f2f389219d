/*
 * Keeps the newest settings object whole and picks out its announcement and opening fields, which
 * a caller that ignores maintenance leaves untouched.
 */
#include "net/GlobalSettings.h"

std::string GlobalSettings::announcementMsg(std::initializer_list<std::string_view> languages) const {
  FieldView announcement = all["announcement"];
  for (std::string_view language : languages)
    if (FieldView message = announcement["announcementMsg" + std::string(language)]) return message.text();
  return announcement["announcementMsgEN"].text();
}

void GlobalSettings::update(FieldView naked, bool ignoreMaintain) {
  FieldView told = naked["globalSettings"];
  if (!told) return;
  all = told;
  if (FieldView announcement = told["announcement"]) {
    announcementVersion = toInt(announcement["announcementVersion"].GetNumber());
    announcementValid = announcement["announcementValid"].GetNumber();
  }
  if (ignoreMaintain) return;
  globalStatus = told["globalStatus"].b(globalStatus);
  FieldView hours = told["maintainHours"];
  // A number 2 becomes "2" and a text stays as it is. Without the field this falls back to "3",
  // whereas the status and the refresh times keep their last value.
  maintainHours = hours.IsNumber() ? hours.Print() : hours ? hours.text() : "3";
  refreshHourLeft = toInt(told["refreshHourLeft"].GetNumber(refreshHourLeft));
  refreshMinuteLeft = toInt(told["refreshMinuteLeft"].GetNumber(refreshMinuteLeft));
}
