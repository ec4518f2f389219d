// Folds the bar of the map in and out: thrones, ranking, items and chat.
#pragma once

#include "engine/Stack.h"
#include "ui/MenuButton.h"
#include "ui/Piece.h"

class RTSLocationMenus;

class RTSDrawerButton : public Piece {
 public:
  RTSDrawerButton(Parent parent, RTSLocationMenus& cityMenusUI);

 protected:
  void onShown() override { fold(true); }
  void arrange() override;

 private:
  void switchStatus() { fold(buttons_.on()); }
  void fold(bool in);
  template <class Panel>
  void add(const std::string& name, std::string_view picture);

  RTSLocationMenus& cityMenusUI_;
  Button arrow_{this, "", [this] { switchStatus(); }, {}, look::nightLight};
  Image arrowIcon_{&arrow_, "arrow", Place::inside().middle({34, 34})};
  Stack buttons_{this, Stack::across};
};
