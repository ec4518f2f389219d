// The ways from the main screen to everything else: battle and shop in the corners, the others between them.
// Each is a row of the table in Menu.cpp.
#pragma once

#include "ui/MenuButton.h"
#include "ui/Piece.h"

class Menu : public Piece {
 public:
  Menu(Parent parent, Place place);

 protected:
  void update() override;
  void arrange() override;

 private:
  std::vector<MenuButton*> buttons_;  // in the order of the table
};
