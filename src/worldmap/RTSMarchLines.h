// The marches on the map, all drawn by one node: each a moving line, with the unit that takes most room on its way.
#pragma once

#include "core/DataEngine.h"
#include "engine/World.h"

// Where a march is drawn: beside the straight way, to its right, so that two which meet lie side by side.
struct MarchBand {
  MarchBand(Point from, Point to);

  Point centre;
  float forwardAngle = 0;  // degrees, counter-clockwise from the right
  float distance = 0;

  Point at(float part) const;      // 0: where it begins, 1: where it ends
  Point unitAt(float part) const;  // which goes along its upper side
  bool isMirrored() const { return forwardAngle > 90 && forwardAngle < 270; }
};

class MapPlace;

class RTSMarchLines : public Node {
 public:
  RTSMarchLines(Parent parent, const DataEngine& i);

  // Draws what the arena now says of the marches to a place. One from nowhere has no line.
  void refresh(const std::string& target);
  void clear() { lines_.clear(); }
  size_t count() const;

 protected:
  void draw(Canvas& canvas) override;

 private:
  struct Line {
    MarchBand band;
    Value start, end;
    Colour colour;
    std::string unit;  // its picture
  };
  using Lines = std::map<std::string, Line>;  // by the ids of the marches
  void add(Lines& lines, FieldView marches, const MapPlace& to, Colour colour);
  float progress(const Line& line) const;

  const DataEngine& i_;
  std::map<std::string, Lines> lines_;  // by the places to which they go
};
