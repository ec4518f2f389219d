// The player's letters, the newest first, with what they bring.
#pragma once

#include "engine/Button.h"
#include "engine/RowList.h"
#include "ui/Countdown.h"
#include "ui/Every.h"
#include "ui/GoodTile.h"
#include "ui/ListRow.h"

class LetterPage : public Piece {
 public:
  explicit LetterPage(Parent parent);

 private:
  class Row : public ListRow {
   public:
    Row(Parent parent, LetterPage& page);
    void bind(FieldView letter);
    Size wish(float width) const override;

   protected:
    void arrange() override;

   private:
    float head(float inside) const;  // the height of the title, which can take several lines

    LetterPage& page_;
    std::string umid_;
    Text title_{this, {}, {}, look::heading}, content_{this};
    Countdown age_{this, Countdown::ago, {}, look::atEnd(look::small)};
    RowList<GoodTile> rewards_{this, {}, Stack::across};
    Text ends_{this, {}, {}, look::centred(look::small)};  // above the button to collect them
    Button claim_{this, "BtnClaim"_t, [this] { page_.start(page_.claim(umid_)); }, {}, look::yes};
    Button check_{this, "Check"_t, [this] { check(); }};
    Button remove_{this, "", [this] { remove(); }};

    void check();
    void remove();
  };

  void fill();
  Routine claim(std::string umid);

  RowList<Row> letters_{this, Place::inside()};
  Every refresh_{this, 3, [this] { fill(); }};
};
