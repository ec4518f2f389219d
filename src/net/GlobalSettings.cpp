#include "net/GlobalSettings.h"

void GlobalSettings::update(FieldView naked, std::string_view language, bool ignoreMaintain) {
  FieldView told = naked["globalSettings"];
  if (!told) return;
  all = told;
  if (FieldView announcement = told["announcement"]) {
    announcementVersion = toInt(announcement["announcementVersion"].GetNumber());
    announcementValid = announcement["announcementValid"].GetNumber();
    FieldView message = announcement["announcementMsg" + std::string(language)];
    announcementMsg = (message ? message : announcement["announcementMsgEN"]).text();
  }
  if (ignoreMaintain) return;
  globalStatus = told["globalStatus"].b(globalStatus);
  FieldView hours = told["maintainHours"];
  maintainHours = hours.IsNumber() ? hours.Print() : hours ? hours.text() : "3";
  refreshHourLeft = toInt(told["refreshHourLeft"].GetNumber(refreshHourLeft));
  refreshMinuteLeft = toInt(told["refreshMinuteLeft"].GetNumber(refreshMinuteLeft));
}
