// Over everything else, when the player has reached a new VIP level.
#pragma once

#include "engine/Image.h"
#include "engine/Text.h"
#include "ui/ToBeRead.h"

class VIPBadge : public Node {
 public:
  explicit VIPBadge(Parent parent);

  void rise(int level);

 protected:
  void draw(Canvas& canvas) override { look::plate(canvas, box().size()); }

 private:
  Image star_{this, "VIPPoints", {12, 12, 56, 56}};
  Text level_{this, {}, {76, 0, 192, 80}, look::title};
  ToBeRead read_{this, ToBeRead::opened};
};
