// What a brotherhood's barrack has room for, who is in it, and the way to who has borrowed them.
#pragma once

#include "engine/Button.h"
#include "ui/Bar.h"
#include "ui/Piece.h"
#include "ui/UnitCard.h"

class CtlBroBorrowHistory;

class CtlBroCampUI : public Piece {
 public:
  explicit CtlBroCampUI(Parent parent);

 protected:
  void update() override;

 private:
  // One line with an icon, a title 110 wide and a bar over the rest. The icon cuts its place while
  // the members are initialised, and the title and bar follow in the constructor's body, so they
  // come after it.
  struct Population : Piece {
    Population(Parent parent, Place place, Words words)
        : Piece(parent, place), title(this, std::move(words)) {
      title.place(room.left(110));
      bar.place(room.rest());
    }
    void set(Value amount, Value most);
    Room room;
    Image icon{this, "iconHouse", room.left({32, 32})};
    Text title;
    Bar bar{this};
  };

  Room inside_;
  Button history_{this, "History"_t, [this] { u.openOver<CtlBroBorrowHistory>(); },
                  inside_.bottom({240, look::touch})};
  Room head_ = inside_.top(92);
  Image emblem_{this, {}, head_.left({88, 88})};
  Room name_ = head_.left(200);
  Text title_{this, "BroBarrack"_t, name_.top(44), look::heading}, level_{this, {}, name_.rest()};
  Place bars_ = head_.rest();
  Population most_{this, bars_.row(0, 2), "Max"_t}, current_{this, bars_.row(1, 2), "Current"_t};
  // Points to cards that make() created; clearing the vector wouldn't destroy them.
  std::vector<UnitCard*> cards_;
};
