// Under each throne of an arena, the world's and one for each nation, the best players have positions that help
// them. Whoever follows is a candidate.
#pragma once

#include "core/DataEngine.h"
#include "datatree/XSONObject.h"

class Positions {
 public:
  explicit Positions(const DataEngine& i) : i_(i) {}

  struct Position {
    std::string throneKey, positionKey;  // "World" or a nation; "king" ...
    FieldView holder;                    // nothing: nobody has it
  };
  std::vector<Position> under(const std::string& throneKey) const;
  std::vector<FieldView> candidates(const std::string& throneKey) const;
  bool isTold(const std::string& throneKey) const { return static_cast<bool>(standing(throneKey)); }

  // The player's own, and what they add in percent, all together.
  std::vector<Position> own() const;
  Value total(std::string_view bonus) const;  // "money", "material", "atk" or "hp"

  std::string getRTSPositionTitle(const std::string& positionKey) const;
  std::string getRTSPositionDesc(std::string_view positionKey) const;

 private:
  FieldView settings() const;
  FieldView standing(const std::string& throneKey) const;

  const DataEngine& i_;
};
