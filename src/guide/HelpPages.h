// The rules of the game in short, to be read at any time: a tab for each topic.
#pragma once

#include "engine/ScrollView.h"
#include "ui/Piece.h"
#include "ui/TabView.h"

class HelpPages : public Piece {
 public:
  explicit HelpPages(Parent parent);

 private:
  TabView tabs_{this, Place::inside()};
};
