// A record that never changes. Others have it among their members without a copy, and what was written once is compared
// without a look inside.
#pragma once

#include "datatree/BSONObject.h"
#include "std.h"

class Written {
 public:
  using Members = std::vector<std::pair<std::string, Written>>;

  Written(FieldView record);
  Written(Members members);  // an object

  bool isObject() const;
  const Members& members() const;  // none: it is no object
  // None: there is no such member. One that lies near this position is found soonest.
  const Written* find(std::string_view name, size_t near = 0) const;
  Written with(const std::string& name, Written member) const;  // the same, but for one member
  std::string text() const;                                     // JSON

  friend bool operator==(const Written& a, const Written& b);

 private:
  struct Record;
  std::shared_ptr<const Record> record_;
};
