// The king's policies, or his equipment: the slots in which they stand, and all that there are.
#pragma once

#include "king/CtlKingAdvantageUpgradeUI.h"
#include "king/KingRules.h"
#include "ui/ChoiceList.h"
#include "ui/Landmark.h"
#include "ui/Lock.h"
#include "ui/WorkLeft.h"

class CtlKingAdvantageUI;

// One slot of the row. Which of the three bind functions was called last decides whether it can be
// filled, waits for a level or is for sale.
class CtlKingSlotItem : public Button {
 public:
  static constexpr Size size{101, 108};  // eight side by side
  CtlKingSlotItem(Parent parent, CtlKingAdvantageUI& page);

  void bind(Value slot);  // an open one
  void bindLocked(const SlotLevel& level);
  void bindForSale();

 protected:
  void update() override;
  void drawOver(Canvas& canvas) override;

 private:
  CtlKingAdvantageUI& page_;
  std::optional<Value> slot_;  // none: it is locked
  Lock lock_{this};
  Landmark free_{this};  // "KingSlot", while it is
};

// One advantage in the list. Its lower half changes with the page: both buffs, or the main buff
// beside a button while a slot waits, or the time left of a running upgrade.
class CtlKingAdvantageItem : public Choice {
 public:
  static constexpr Size size{428, 108};
  CtlKingAdvantageItem(Parent parent, CtlKingAdvantageUI& page);

 protected:
  void update() override;
  void draw(Canvas& canvas) override;

 private:
  void finishNow();

  CtlKingAdvantageUI& page_;
  int quality_ = 0;
  Room all_{Place::inside({8, 8, 8, 8})};
  Place picture_ = all_.left({92, 92});
  Image icon_{this, {}, picture_};
  StarRow extra_{this, Room(picture_).bottom({70, 16})};  // the level of the attached bonus
  Room inside_{all_.rest(), 4}, title_{inside_.top(24)};
  StarRow stars_{this, title_.right(100)};
  Text name_{this, {}, title_.rest(), look::heading};
  // Members are initialised in the order of their declaration, and each cut shrinks the room.
  // below_ takes all that is under the title, then left(190) cuts short_ off, and choose_ gets
  // what remains. Reordering these lines changes the layout.
  Place below_ = inside_.rest();
  Place short_ = inside_.left(190);  // beside the button
  Button choose_{this, "BtnChoose"_t, {}, inside_.rest().middle({0, look::touch}), look::yes};
  Text main_{this, {}, below_.row(0, 2, 2), look::small};
  Text attached_{this, {}, below_.row(1, 2, 2), look::small};
  WorkLeft left_{this, below_.middle({0, look::touch}), [this] { finishNow(); }};
};

class CtlKingAdvantageUI : public Piece {
 public:
  CtlKingAdvantageUI(Parent parent, const KingKind& itsKind);

  const KingKind& kind;
  // For its entries.
  DataEngine& engine() const { return i; }
  KingSlots& rules() const { return i.king.slots; }
  // A fresh object for each call, which reads the present records.
  Advantage advantage(const std::string& id) const { return {i, kind, id}; }

  const std::optional<Value>& changingSlot() const { return changing_; }  // it waits for a choice
  void changeSlot(Value slot);                                            // the same again ends that
  void fillSlot(const std::string& advantage);
  // Ends the waiting for a choice, and returns whether there was any.
  bool onBack() override { return std::exchange(changing_, {}).has_value(); }

 protected:
  void onShown() override;
  void update() override;

 private:
  std::optional<Value> changing_;
  // No count of open slots is -1, so the first update always fills the row.
  std::tuple<Value, std::vector<SlotLevel>, Value> slotsShown_{-1, {}, 0};
  Room inside_;
  // inside_ is still uncut here, so this must stay above the slots' place. The callback uses
  // advantages_, which is constructed later, and so must not run before the page is complete.
  CtlKingAdvantageUpgradeUI upgrade_{this, kind, besideList(inside_, CtlKingAdvantageItem::size.w),
                                     [this] { advantages_.choose(""); }};
  Place slotsWide_ = inside_.top(CtlKingSlotItem::size.h);
  // As wide as the list below, which leaves the rest to the upgrade pane.
  Place slotsNarrow_ = Room(slotsWide_).left(CtlKingAdvantageItem::size.w);
  RowList<CtlKingSlotItem> slots_{this, slotsWide_, Stack::across};
  ChoiceList<CtlKingAdvantageItem> advantages_{this, inside_.rest(), CtlKingAdvantageItem::size.w,
                                               CtlKingAdvantageItem::size};
};
