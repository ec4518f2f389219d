// The items and weapons that the player has for the real-time map. They can't be used here.
#pragma once

#include "engine/RowList.h"
#include "ui/ListRow.h"
#include "ui/Panel.h"
#include "ui/TabView.h"

// Both tabs hold the same type of list and differ only in the kinds that `onShown` passes to
// `fill`.
class RTSInventoryUI : public Panel {
 public:
  explicit RTSInventoryUI(UIEngine& u);

 protected:
  void onShown() override;

 private:
  struct RTSInventoryItem : ListRow {
    explicit RTSInventoryItem(Parent parent) : ListRow(parent, 84) {}
    void bind(std::string_view kind, int level, FieldView item);

   private:
    Image icon_{this, {}, row.left({56, 56})};
    Text own_{this, {}, row.right(36), look::atEnd(look::heading)};
    Text title_{this, {}, row.rest()};
  };
  using List = RowList<RTSInventoryItem>;
  void fill(List& list, std::span<const std::string_view> kinds);

  // Fields are built in the order of declaration, so the hint must take its strip of the page
  // before `tabs_` takes all that is left.
  Text hint_{this, "RTSItemsHint"_t, page.bottom(44), look::centred(look::small)};
  TabView tabs_{this, page.rest()};
  List items_{tabs_.page("RTSItems"_t), Place::inside(), Size{276, 84}},
      weapons_{tabs_.page("RTSWeapons"_t), Place::inside(), Size{276, 84}};
};
