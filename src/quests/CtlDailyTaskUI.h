// The goals of the day, with their chests, and what the day pays by itself.
#pragma once

#include "engine/RowList.h"
#include "quests/QuestRules.h"
#include "ui/Bar.h"
#include "ui/Countdown.h"
#include "ui/IconAmount.h"
#include "ui/ListRow.h"
#include "ui/Lock.h"
#include "ui/Panel.h"
#include "ui/Shaking.h"

// One goal in the list. It keeps just the ID of its task, so whatever it shows is looked up anew
// and cannot go stale.
class CtlDailyTaskItem : public ListRow {
 public:
  explicit CtlDailyTaskItem(Parent parent) : ListRow(parent, 84) {}

  void bind(const std::string& taskID);
  std::string caption() const override { return taskID_; }

 protected:
  void update() override;

 private:
  std::string taskID_;
  // The places below are cut from this room in the order of declaration, and rest() is what the
  // earlier cuts have left. Moving a member changes the layout.
  Room inside_ = Place::inside({12, 8, 12, 8});
  Place act_ = inside_.right(150);
  Button claim_{this, {}, [this] { i.quests.daily.claimRewards(taskID_); }, act_, look::yes};
  Image rewarded_{this, "button-ok", act_.middle({48, 48})};
  Room head_ = inside_.top(30);
  Image vip_{this, "VIPPoints", head_.right({30, 30})};
  Text content_{this, {}, head_.rest()};
  Bar process_{this, inside_.rest()};
  // Asks the same isReady that makes the button usable.
  Shaking shaking_{&claim_, [this] { return i.quests.daily.isReady(taskID_); }};
  Lock lock_{this};
};

class CtlDailyTaskUI : public Panel {
 public:
  explicit CtlDailyTaskUI(UIEngine& u);

 protected:
  void update() override;

 private:
  Room head_ = page.top(30);
  Countdown countdown_{this, Countdown::clock, head_.right(150), look::atEnd(look::heading)};
  Text countdownTitle_{this, "NextDay"_t, head_.rest(), look::small};

  // list_ has to be taken before daily_ is cut off: it covers the whole area under the heading,
  // for days when the pay is already collected. The 84 is the height of a task row.
  Place list_ = page.rest(), daily_ = page.top(84);
  struct DailyReward : ListRow {
    using ListRow::ListRow;
    Button claim{this, "BtnClaim"_t, [this] { i.quests.daily.getDailyRewards(); },
                 row.right({150, look::line}), look::yes};
    Room words{row.rest()};
    Stack rewards{this, Stack::across, words.right({420, 40})};
    IconAmount exp{&rewards, good::exp.picture, {0, 0, 90, 40}},
        timeSand{&rewards, good::timeSand.picture, {0, 0, 110, 40}},
        gem{&rewards, good::gem.picture, {0, 0, 80, 40}},
        vipPoints{&rewards, good::vipPoints.picture, {0, 0, 80, 40}};
    Text title{this, "task13Name"_t, words.rest(), look::heading};
  } reward_{this};

  // What remains under daily_, for the list while the pay is shown.
  Place below_ = page.rest();
  RowList<CtlDailyTaskItem> tasks_{this};
  // Fills again at intervals, so that tasks which become ready move up and those which become
  // hidden or visible leave or join.
  Every access_{this, 2, [this] { fill(); }};
  void fill();
};
