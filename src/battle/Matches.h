// Players whom the server offers to this one. It keeps them for him for some minutes; those whom he has passed
// over go back with the next request.
#pragma once

#include "core/Cost.h"
#include "core/DataEngine.h"
#include "engine/Routine.h"

Value getMatchTS(const DataEngine& i);  // the time sand that a look at one of them takes

class Matches {
 public:
  explicit Matches(DataEngine& i);

  // The one who follows. While there is somebody to show, more are fetched without a cover.
  RoutineOf<std::string> next(std::string shown);
  void release();  // all go back, also those who are still to come

 private:
  std::string otherThan(std::string_view shown) const;
  void pass(const std::string& id);
  void giveBack(const std::string& id);
  void passAll();
  Routine fetch(std::string shown);

  DataEngine& i_;
  std::vector<std::string> passed_;  // the next request tells the server
  std::string named_;                // the one on show, if the last question has told it already
  int fetching_ = 0;
  bool isWanted_ = false;  // somebody looks at them
};
