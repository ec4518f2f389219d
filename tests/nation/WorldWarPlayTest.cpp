// A player presses his way through the world war: he looks for a city, sends troops, and makes it his.
#include "brotherhood/BrotherhoodRules.h"
#include "core/Cities.h"
#include "core/Goods.h"
#include "core/Membership.h"
#include "engine/InputField.h"
#include "nation/CityLists.h"
#include "nation/CityLoot.h"
#include "nation/CityPages.h"
#include "nation/CtlWWDeployUI.h"
#include "nation/Deployment.h"
#include "nation/NationRules.h"
#include "server/Realm.h"
#include "tests/shared/PlayedGame.h"
#include "ui/GoodTile.h"
#include "ui/IconAmount.h"
#include "ui/ListRow.h"

class CtlWorldWarUI;

namespace {

const std::string kBern = "fcb77477-f0ab-42d7-0dc1-2b1a29e134e0";

struct PlayedWorldWar : TwoDevices {
  PlayedWorldWar() {
    enter(device);
    EXPECT_TRUE(game->hand.waitUntil([&] { return i().nation.news.isHere(); }));
  }
  void open() {
    press("Menu/BtnBattle");
    press("CtlBattleEntranceUI/WorldWar");
  }
  using TwoDevices::open;
  // The city that stands first, or none.
  std::string first() {
    auto* list = game->hand.seek<RowList<CtlWorldWarCityItem>>();
    return list && list->count() > 0 ? list->row(0).ucid() : "";
  }
  // No guard comes to it, so the player fights only its garrison.
  void beginWarOverBern() {
    server.type("war Bern");
    server.with([](Realm& realm) {
      realm.store.change("worldWar")["cities"][kBern].RemoveField("guardComes");
      realm.store.save();
    });
  }
  void joinBrotherhood(const char* name = "Wall") {
    ASSERT_FALSE(i().brotherhood.create({.name = name, .icon = "bro1", .desc = "We hold together."}));
    ASSERT_TRUE(game->hand.waitUntil([&] { return !i().brotherhood.members().empty(); }));
  }
};

TEST_F(PlayedWorldWar, HeFindsACity) {
  int seen = 0;
  i().nation.news.seen.connect([&] { ++seen; });
  open();
  ASSERT_TRUE(reads("Guard of Bern"));
  EXPECT_EQ(seen, 1);
  press("CtlWorldWarUI/Waiting");
  EXPECT_TRUE(reads("AttackTimeMissed"));
  for (const char* words : {"Switzerland, Lv. 1", "435 km", "435"}) EXPECT_TRUE(reads(words)) << words;
  i().d.db["playerInfo"]["advancedBuff"]["ReduceWWTS"] = i().d.serverTime + kDay;
  game->hand.advance(1);
  for (const char* words : {"-20%", "348"}) EXPECT_TRUE(reads(words)) << words;

  press("CtlWorldWarUI/World");
  game->hand.press("CtlWorldWarUI/21");
  EXPECT_EQ(game->hand.seek<RowList<CtlWorldWarCityItem>>()->count(), 18);

  press("CtlWorldWarUI/Nation");
  EXPECT_TRUE(reads("France, Lv. 1"));
  game->hand.press(game->hand.find<InputField>());
  game->hand.type("ch");
  EXPECT_TRUE(reads("GroupLine/CH"));
  press("CtlWorldWarUI/BtnSearch");
  EXPECT_EQ(first(), kBern);
}

// Rankings lead there, too, while the menu's battles are closed.
TEST_F(PlayedWorldWar, AnArmyThatFightsCantBeSentToACity) {
  joinBrotherhood();
  open();
  ASSERT_TRUE(reads("Guard of Bern"));
  beginWarOverBern();
  ASSERT_TRUE(hand().waitUntil([&] { return isCityAtWar(i(), kBern); }, 21));
  hand().key(Key::escape);
  press("Menu/BtnBattle");
  press("CtlBattleEntranceUI/Campaign");
  press("CtlBattleUI/BtnAttack");
  i().shell.open<CtlWorldWarUI>();
  hand().advance(1);
  press("CtlWorldWarUI/BtnAttack");
  EXPECT_TRUE(toasts("BattleNeedWait"));
  PerUnit<Value> archers{};
  archers["lightInfantry"] = 1;
  EXPECT_EQ(i().nation.deploy(kBern, archers).key, "BattleNeedWait");
  server.type("time +10s");
  EXPECT_TRUE(hand().waitUntil([&] { return !whyNotDeploy(i(), kBern); }));
}

TEST_F(PlayedWorldWar, HeTakesACity) {
  joinBrotherhood();
  open();
  ASSERT_TRUE(reads("Guard of Bern"));
  beginWarOverBern();
  ASSERT_TRUE(game->hand.waitUntil([&] { return isCityAtWar(i(), kBern); }, 21));
  // He looked at others. The city that can be attacked is in sight again as soon as he comes back.
  auto& cities = *game->hand.seek<RowList<CtlWorldWarCityItem>>();
  cities.setPosition(0);
  game->hand.advance(0.1);
  ASSERT_LT(cities.position(), 0.5f);
  game->hand.key(Key::escape);
  open();
  EXPECT_EQ(first(), kBern);
  EXPECT_EQ(cities.position(), 1);
  press("CtlWorldWarUI/BtnAttack");
  press("CtlWWBattlePreUI/BtnAttack");
  ASSERT_TRUE(reads(i().lng.getText("DeployAttack", {"Bern"})));

  press("CtlWWDeployUI/BtnAttack");
  EXPECT_TRUE(reads("DeployMoreHint"));
  for (std::string_view type : kUnitTypes) game->hand.find<CtlWWDeployUI>().row(type).picker.move(0.5f);
  press("CtlWWDeployUI/BtnAttack");
  press("IllusionQuestion/BtnSkip");
  EXPECT_TRUE(reads("DeployWaitServer"));
  ASSERT_TRUE(game->hand.waitUntil([&] { return getCityDeployRank(i(), kBern) == 1; }))
      << game->hand.screen();
  EXPECT_TRUE(reads("Switzerland, Lv. 1, " + text("Rank") + " #1"));
  EXPECT_TRUE(reads("CtlWWBattlePreUI/Defense"))
      << "his brotherhood stands there now, though it owns nothing";
  press("CtlWWBattlePreUI/History");
  EXPECT_TRUE(reads("WaitingOpponent"));
  EXPECT_TRUE(reads("WIN"));

  server.type("time +1h");
  server.type("time +1s");
  ASSERT_TRUE(game->hand.waitUntil([&] { return isCityOwner(i(), kBern); }, 60));

  // It can be looted three times, with a pause between, and two nations are at war over it.
  game->hand.key(Key::escape);
  press("CtlWorldWarUI/Occupied");
  EXPECT_EQ(first(), kBern);
  for (int left = 3; left > 0; --left) {
    ASSERT_EQ(getOccupiedCityLootLeft(i(), kBern), left);
    press("CtlWorldWarUI/LootItemTitle");
    ASSERT_TRUE(game->hand.waitFor("CtlRewardUI")) << game->hand.screen();
    EXPECT_EQ(game->hand.seek<RowList<GoodTile>>()->count(), 10);
    press("CtlRewardUI/BetOK");
    EXPECT_TRUE(whyNotLoot(i(), kBern));
    server.type("time +30s");  // a test's seconds are shorter than the server's
    ASSERT_TRUE(game->hand.waitUntil([&] { return getOccupiedCityLootCountdown(i(), kBern) <= 0; }, 60));
    game->hand.advance(1);  // the list sees it too
  }
  EXPECT_TRUE(reads("Waiting"));
  press("CtlWorldWarUI/NationWar");
  EXPECT_TRUE(game->hand.sees("CtlNationWarStatusUI/" + text("CH"))) << game->hand.screen();

  server.type("time +7h");
  press("CtlWorldWarUI/Occupied");
  EXPECT_TRUE(game->hand.waitFor("CtlWorldWarUI/" + text("Defense"), 60)) << game->hand.screen();

  // The ranking of the brotherhoods leads to the cities of its first.
  game->hand.key(Key::escape);
  press("Menu/BtnRank");
  press("CtlRankUI/WorldWar");
  press("CtlRankUI/BroCities");
  EXPECT_TRUE(game->hand.waitFor("CtlWWBroOccupied/CtlWorldWarCityItem")) << game->hand.screen();
}

// How many chests others get is their own affair, and without points there is nothing.
TEST_F(PlayedWorldWar, HeReadsWhatPointsBring) {
  joinBrotherhood();
  server.type("war Bern");
  server.with([&](Realm& realm) {
    Field scores = realm.store.change("worldWar")["cities"][kBern]["battleScore"];
    for (auto [id, name, points] :
         {std::tuple(i().d.uuid, "grown", 260), {"c", "Cleo", 12}, {"d", "Dora", 0}})
      scores[id] = BSONObject{{"score", points}, {"data", BSONObject{{"username", name}, {"palaceLv", 5}}}};
    realm.store.save();
  });
  open();
  ASSERT_TRUE(game->hand.waitUntil([&] { return isCityAtWar(i(), kBern); }, 21));
  press("CtlWorldWarUI/BtnAttack");
  ASSERT_TRUE(reads("CityRanking/Dora"));
  auto rewards = [&](const std::string& player) {
    const Node* row = hand().seek("CityRanking/" + player);
    while (!dynamic_cast<const ListRow*>(row)) row = row->parent();
    std::string all;
    for (const Node* node : row->children().back()->children()) {
      if (!node->shown()) continue;
      auto* good = dynamic_cast<const IconAmount*>(node);
      all += good ? good->icon.name() + ' ' + good->amount.caption() + ". " : node->caption();
    }
    return all;
  };
  EXPECT_EQ(rewards("grown"),
            "icon_money 13,000. IconMaterial 13,000. Hourglass 260. iconCiv 520. TreasureChest 1. ");
  EXPECT_EQ(rewards("Cleo"),
            "icon_money 600. IconMaterial 600. Hourglass 12. iconCiv 24. TreasureChest - -. ");
  EXPECT_EQ(rewards("Dora"), "- -");
}

// He founds another brotherhood while his troops stand in a city for the first one.
TEST_F(PlayedWorldWar, HisTroopsFollowHimToAnotherBrotherhood) {
  auto armies = [&] {
    return server.with(
        [](Realm& realm) { return BSONObject(realm.store.read("worldWar")["cities"][kBern]["battling"]); });
  };
  auto send = [&](Value part) {
    PerUnit<Value> troops;
    for (std::string_view type : kUnitTypes) troops[type] = i().d.db["units"][type]["own"].GetNumber() / part;
    ASSERT_FALSE(i().nation.deploy(kBern, troops, 0));
  };
  i().goods.inc(good::material, "", 30'000, "test");
  joinBrotherhood();
  open();
  beginWarOverBern();
  ASSERT_TRUE(game->hand.waitUntil([&] { return isCityAtWar(i(), kBern); }, 21));
  send(2);
  ASSERT_TRUE(game->hand.waitUntil([&] { return getCityDeployRank(i(), kBern) == 1; }));
  const BSONObject before = armies();
  ASSERT_EQ(before.Count(), 1);

  ASSERT_FALSE(i().brotherhood.quit());
  ASSERT_TRUE(game->hand.waitUntil([&] { return getUBID(i()).empty(); }));
  joinBrotherhood("Tower");
  send(1);
  ASSERT_TRUE(game->hand.waitUntil([&] { return armies().Count() == 2; })) << armies();
  const BSONObject after = armies();
  EXPECT_EQ(after[0]["units"], before[0]["units"]) << "they have not fought each other";
  for (FieldView army : after) EXPECT_EQ(army["ubid"], getUBID(i()));

  // All his troops are away, and the way back to them is open.
  game->close();
  open();
  press("CtlWorldWarUI/Occupied");
  EXPECT_TRUE(reads("NoOccupied"));
  server.type("time +1h");
  server.type("time +1s");
  ASSERT_TRUE(game->hand.waitUntil([&] { return isCityOwner(i(), kBern); }, 60));
  EXPECT_EQ(first(), kBern) << "while he looks on";
}

// They are on his device alone.
TEST_F(PlayedWorldWar, HisFavouritesAreThereAgain) {
  open();
  press("CtlWorldWarUI/star");
  const auto chosen = listCities(i(), CityList::favoriate);
  ASSERT_EQ(chosen.size(), 1U);
  game->settle();
  for (const char* line : {"help", "resync grown"}) {  // the second time his data come anew
    SCOPED_TRACE(line);
    game.reset();
    server.type(line);
    open(device);
    ASSERT_TRUE(game->reachesMain());
    ASSERT_TRUE(game->hand.waitUntil([&] { return i().nation.news.isHere(); }));
    open();
    press("CtlWorldWarUI/Favoriate");
    EXPECT_EQ(first(), chosen[0]);
  }
}

// What is missing of a city is left out, and all others are as they were.
TEST_F(PlayedWorldWar, BadDataHoldNothingUp) {
  auto nearby = listCities(i(), CityList::nearby);
  BSONObject records = i().cities.cityXSON();
  records.RemoveField(nearby[0]);
  records[nearby[1]] = DataTree::obj();
  i().cities.take({{"citiesData", BSONObject{{"majorCitiesData", records}}}});
  i().cities.cityData[nearby[2]].RemoveField("na");
  i().cities.cityData[nearby[3]].RemoveField("co");
  i().cities.cityData.RemoveField(nearby[4]);
  game->platform.log.clear();
  game->platform.log.watch = {};  // a country without a name has no text
  open();
  EXPECT_TRUE(reads("Guard of Berlin"));
  EXPECT_EQ(game->hand.seek<RowList<CtlWorldWarCityItem>>()->count(), 20);
  EXPECT_EQ(game->platform.errors(), "");

  server.type("war Bern");
  i().d.db["gameSettings"].RemoveField("worldWarSettings");
  EXPECT_FALSE(game->hand.waitUntil([&] { return isCityAtWar(i(), kBern); }, 25));
}

// Messages pass over the main screen of whoever starts his game when a war has just begun.
TEST_F(PlayedWorldWar, HeReadsOfWarsAtTheStart) {
  server.type("war Paris");
  server.type("war London");
  game.reset();
  open(device);
  ASSERT_TRUE(game->reachesMain());
  EXPECT_TRUE(reads("Paris, our capital"));
  auto isNext = [&] { return game->hand.screen().find("London, a special city") != std::string::npos; };
  EXPECT_TRUE(game->hand.waitUntil(isNext, 60)) << game->hand.screen();
}

}  // namespace
