// What the server tells everybody, in the clear part of any reply: whether it is open, and its announcement.
#pragma once

#include "datatree/BSONObject.h"

struct GlobalSettings {
  BSONObject all;
  bool globalStatus = true;         // false: closed for maintenance
  std::string maintainHours = "3";  // which takes so long
  int refreshHourLeft = 0, refreshMinuteLeft = 0;

  int announcementVersion = 0;
  Value announcementValid = 0;  // until when, in milliseconds since 1970
  // In the first of these languages that it has, or else in English.
  std::string announcementMsg(std::initializer_list<std::string_view> languages) const;

  void update(FieldView naked, bool ignoreMaintain);
};
