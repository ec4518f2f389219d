// What the player is paid for: quests, the missions of his council, and who leads in them.
#pragma once

#include "engine/RowList.h"
#include "quests/CtlMissionInfoUI.h"
#include "quests/CtlMissionItem.h"
#include "quests/CtlMissionRankUI.h"
#include "quests/CtlQuestItem.h"
#include "quests/QuestRules.h"
#include "ui/Badge.h"
#include "ui/Panel.h"
#include "ui/TabView.h"

// The panel with its three pages. Members are built in the order of declaration, so tabs_ comes
// before the pages taken from it, and a page before what stands on it.
class CtlMissionUI : public Panel {
 public:
  explicit CtlMissionUI(UIEngine& u);

 protected:
  void onShown() override;

 private:
  std::string_view whereToCollect() const;  // a tab; empty: nowhere
  bool isClaimable(const MissionKind& kind) const;
  void fillQuestList();
  void updateMissionUI();

  TabView tabs_{this, page.rest()};

  Node& questPage_ = tabs_.page("Quest"_t);
  Seen newTaskDone_{&questPage_, i.badges.newTaskDone};
  Stack quests_{&questPage_, Stack::down, Place::inside()};
  RowList<CtlQuestItem> questList_{&quests_};
  Button claimAll_{&quests_,
                   "BtnClaimAll"_t,
                   [this] { i.quests.tasks.getAllRewards(); },
                   {0, 0, 0, look::line},
                   look::yes};
  // The keys of the last fill, in their order. fillQuestList compares with them to see whether the
  // rows must be built again.
  std::vector<std::string> shownQuests_;
  // Can run this often because an unchanged list is not refilled.
  Every questsAnew_{&questPage_, 0.2, [this] { fillQuestList(); }};

  Node& missionPage_ = tabs_.page("Mission"_t);
  // info_ cuts its strip off the bottom first, then missions_ takes the rest.
  Room missionRoom_ = Place::inside();
  Button info_{&missionPage_, "MissionInfoHint"_t, [this] { u.openOver<CtlMissionInfoUI>(); },
               missionRoom_.bottom({360, look::touch})};
  RowList<CtlMissionItem> missions_{&missionPage_, missionRoom_.rest()};
  // Missions start, end and become claimable while the panel is open.
  Every missionsAnew_{&missionPage_, 1, [this] { updateMissionUI(); }};

  CtlMissionRankUI ranks_{tabs_.page("MissionRank"_t)};
};
