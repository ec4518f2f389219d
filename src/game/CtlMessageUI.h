// The player's mail: a tab for each kind, with a dot while it has something new.
#pragma once

#include "battle/ReportPage.h"
#include "social/LetterPage.h"
#include "ui/Badge.h"
#include "ui/Panel.h"
#include "ui/TabView.h"

class CtlMessageUI : public Panel {
 public:
  explicit CtlMessageUI(UIEngine& u) : Panel(u, "BtnMsg"_t) {}

 private:
  // What a page shows it also calls seen.
  struct News {
    News(TabView& tabs, std::string_view tab, Node& page, bool& flag)
        : dot(tabs.tab(tab), [&flag] { return flag; }), seen(page, flag) {}
    Badge dot;
    Seen seen;
  };

  TabView tabs_{this, page.rest()};
  LetterPage letters_{tabs_.page("Message"_t)};
  ReportPage attacks_{tabs_.page("AttackReport"_t), Report::attacker},
      defenses_{tabs_.page("DefenseReport"_t), Report::defender};
  News newLetters_{tabs_, "Message", letters_, i.badges.newMsgReceieved},
      newAttacks_{tabs_, "AttackReport", attacks_, i.badges.newAttackReport},
      newDefenses_{tabs_, "DefenseReport", defenses_, i.badges.newDefenseReport};
};
