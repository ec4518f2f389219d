// Each nation has a guard: a brotherhood that the server has made, which stays and nobody can join. It holds the
// nation's cities at first, and wins back those that it has lost.
#pragma once

#include "datatree/BSONObject.h"

class Guards {
 public:
  // "cities/citiesHash", "cities/countryCapitalMap" and "madeOpponents".
  Guards(FieldView cities, FieldView capitals, FieldView names)
      : cities_(cities), capitals_(capitals), names_(names) {}

  static std::string ubid(std::string_view nation) { return "guard" + std::string(nation); }
  static bool isGuard(std::string_view ubid) { return ubid.starts_with("guard"); }

  // An army of it, without units: its leader, as others may know him, and his brotherhood.
  BSONObject army(const std::string& nation) const;
  // The three nations whose capitals are nearest.
  std::vector<std::string> neighbours(std::string_view nation) const;

 private:
  FieldView cities_, capitals_, names_;
};
