// What the player may do with a member, or with his own membership.
#pragma once

#include "brotherhood/BrotherhoodRules.h"
#include "engine/Button.h"
#include "engine/Stack.h"
#include "ui/Piece.h"

// The owner sets the target with manage() and has to set closed, which is called by the close
// button and after each confirmed action. Calling it while empty would throw.
class CtlBroManageUI : public Piece {
 public:
  CtlBroManageUI(Parent parent, Place place);

  // Only stores the id; showing the pane is left to the owner, as it starts hidden.
  void manage(const std::string& memberID) { targetUUID_ = memberID; }
  const std::string& target() const { return targetUUID_; }
  std::function<void()> closed;

 protected:
  void update() override;
  void draw(Canvas& canvas) override;

 private:
  using Act = std::function<Refusal(const std::string& memberID)>;
  // Asks first and then runs act on the target, unless the player says no.
  Routine confirm(const BroRight& right, std::string question, Act act);
  void offer(Button& button, const BroRight& right);
  void promote();
  // Quitting gets its own question then, as the last member leaves nobody behind.
  bool isAlone() const { return i.brotherhood.record()["members"].Count() == 1; }
  std::string name() const;  // of the target, as he has typed it

  std::string targetUUID_;
  Room inside_ = Place::inside({12, 8, 12, 12});
  Room head_ = inside_.top(look::touch);
  Button close_{this, {}, [this] { closed(); }, head_.right(look::touch)};
  Text name_{this, {}, head_.rest().row(0, 2, 0)}, title_{this, {}, head_.rest().row(1, 2, 0), look::small};
  // Holds the four buttons and the hint; the hint shows when update() has offered none of the
  // buttons.
  Stack buttons_{this, Stack::down, inside_.rest()};
  Button promote_{&buttons_, "Promote"_t, [this] { promote(); }, {0, 0, 0, look::touch}, look::yes},
      demote_{&buttons_,
              "Demote"_t,
              [this] {
                start(confirm(bro::demote, text("DemoteConfirm", name()),
                              [this](auto& member) { return i.brotherhood.demote(member); }));
              },
              {0, 0, 0, look::touch}},
      kick_{&buttons_,
            "Kick"_t,
            [this] {
              start(confirm(bro::kick, text("KickConfirm", name()),
                            [this](auto& member) { return i.brotherhood.kick(member); }));
            },
            {0, 0, 0, look::touch},
            look::danger},
      quit_{&buttons_,
            "Quit"_t,
            [this] {
              // quit() takes no member, so the id that confirm() hands over is left unused.
              start(confirm(bro::quit, text(isAlone() ? "QuitLast" : "QuitConfirm"),
                            [this](auto&) { return i.brotherhood.quit(); }));
            },
            {0, 0, 0, look::touch},
            look::danger};
  Text nothing_{&buttons_, "BroLeadHint"_t, {}, look::small};
};
