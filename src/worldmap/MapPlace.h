// A place of the arena on the map: who holds it, what it brings, and what moves there. A small handle that looks
// its records up each time, so it may be kept; of a place without settings it is `false`.
#pragma once

#include "core/DataEngine.h"
#include "datatree/XSONObject.h"
#include "engine/Geometry.h"

class MapPlace {
 public:
  MapPlace(const DataEngine& i, std::string id) : i_(i), id_(std::move(id)) {}

  const std::string& id() const { return id_; }
  explicit operator bool() const { return !!settings(); }
  bool isRally() const;
  std::string getLocationName() const;  // also of the camp
  std::string typeKey() const;          // of the text that tells what kind of place it is
  Point onMap() const;                  // from the map's middle; y points up

  // --- Its records. The last two are of what stands and marches there: his own, and his brotherhood's.
  FieldView settings() const;
  FieldView city() const;
  FieldView ownerInfo() const { return city()["ownerInfo"]; }
  FieldView player() const;
  FieldView bro() const;

  // --- What it is to the player
  enum class Side { nobody, player, bro, other };
  Side holder() const;
  Side fighting() const;           // the one who is nearest to him, of those who fight there
  bool isToDefend() const;         // else troops that arrive attack
  std::string domeColour() const;  // "white", "green", "blue" or "red"

  // --- What it brings
  std::string bonus() const;              // as in "+100 /Min"
  std::string_view getBuffImage() const;  // a picture; empty: it brings nothing that has one
  int attackStars() const;                // 0 to 5: how hard it is to take

  std::string ownTroops() const;  // the unit of which he has most there; empty: nobody

  std::vector<FieldView> marches() const;  // his own first, then those of his brotherhood

 private:
  Side sideOf(const std::string& uuid, const std::string& ubid) const;
  FieldView arena() const;

  const DataEngine& i_;
  std::string id_;
};
