// A place on the map: what stands there, under a dome in the colour of whose it is, with its flag and its name, who
// holds it, and for how long. A plate shows that the player has troops there.
#pragma once

#include "engine/Image.h"
#include "engine/Text.h"
#include "engine/World.h"
#include "worldmap/MapPlace.h"

class RTSLocation : public Thing {
 public:
  RTSLocation(Parent parent, const DataEngine& i, const std::string& id);

  const MapPlace place;
  bool isRinged = false;  // it was pressed last
  void refresh();         // shows what the arena now says of it
  bool isReadAt(Point onScreen) const { return plate().holds(toLocal(onScreen)); }
  const std::string& owner() const { return owner_; }  // as it is shown; empty: nobody
  void follow(const Camera& camera, Box view);         // signs shrink less than the land below them

 protected:
  void onFrame(float dt) override;
  void arrange() override;
  void draw(Canvas& canvas) override;

 private:
  Box plate() const;
  float findAside(float scale) const;

  const DataEngine& i_;
  std::string owner_, flag_, bonus_;
  Colour dome_;
  bool isBattling_ = false, isShielded_ = false;
  Value occupiedSince_ = 0;      // 0: nobody holds it
  float side_ = 0, widest_ = 0;  // of the picture, and of the lines
  float aside_ = 0;              // so far its name stands beside the middle
  Text name_, holder_, time_;
  Image troops_{this};  // the player's own
};
