// What a panel is opened for: the id of a building, a player's record, a place. Any type will do, but the
// panel has to take the same: texts as std::string, whole numbers as Value, records as BSONObject.
#pragma once

#include <any>

#include "datatree/BSONObject.h"

class About {
 public:
  About() = default;
  template <class Thing>
  requires(!std::same_as<std::remove_cvref_t<Thing>, About>) About(Thing&& thing) {
    using Plain = std::remove_cvref_t<Thing>;
    if constexpr (std::convertible_to<Thing, std::string_view>) {
      thing_ = std::string(std::string_view(thing));
    } else if constexpr (std::derived_from<Plain, FieldView>) {
      thing_ = BSONObject(FieldView(thing));
    } else if constexpr (std::integral<Plain> && !std::same_as<Plain, bool>) {
      thing_ = whole<Value>(thing);
    } else {
      thing_ = std::forward<Thing>(thing);
    }
  }

  // Nothing reads as an empty one.
  template <class Thing>
  Thing as() const {
    if (!thing_.has_value()) return {};
    if (auto* thing = std::any_cast<Thing>(&thing_)) return *thing;
    throw std::logic_error("A panel was opened for something that it can't show");
  }

 private:
  std::any thing_;
};
