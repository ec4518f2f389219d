// The two questions that the game asks of its own accord: whether the player shares it, and reviews it.
#include "core/StartOptions.h"
#include "core/Upload.h"
#include "net/RemoteDatabaseX.h"
#include "social/SocialRules.h"
#include "tests/core/RulesGame.h"
#include "tests/shared/PlayedGame.h"
#include "tests/shared/Tables.h"
#include "ui/CtlRewardUI.h"
#include "ui/GoodTile.h"

namespace {

// Both notices and the end of the share offer lie on the same millisecond, so sharing is due at
// that single moment, while the review stays due later. Three refusals are one short of too many,
// and mode 3 is what isReviewAllowed returns when everything holds.
constexpr const char* kPlayer = R"({
  "playerInfo": {"nextShareNotice": 1800000000000, "storeReviewNextNotice": 1800000000000,
                 "storeReviewDeclined": 3, "storeReviewed": false,
                 "notice": {"n24Finished": true, "n31Finished": true, "n33bFinished": true}},
  "gameSettings": {"shareContent": {"validUntil": 1800000000000, "EN": {"text": "one++two"}},
                   "googlePlayRevControl": {"ZUV": {"versions": ["1.0.0"], "mode": 3}}}})";

TEST(Prompts, AreDueWhenAllOfTheirReasonsHold) {
  const auto share = [](const DataEngine& i) { return i.social.sharing.nextShareAvailable(); };
  const auto review = [](const DataEngine& i) { return i.social.review.isReviewAllowed() == 3; };
  struct Case {
    const char* what;
    void (*change)(DataEngine& i);
    bool share, review;
  };
  const Case cases[] = {
      {"all holds", [](DataEngine&) {}, true, true},
      {"a moment early", [](DataEngine& i) { --i.d.serverTime; }, false, false},
      {"a moment late", [](DataEngine& i) { ++i.d.serverTime; }, false, true},
      {"no way out of the game",
       [](DataEngine& i) {
         i.platform.device.share = nullptr;
         i.platform.device.hasStore = false;
       },
       false, false},
      {"no post in his language",
       [](DataEngine& i) { i.d.db["gameSettings"]["shareContent"].RemoveField("EN"); }, false, true},
      {"new players", [](DataEngine& i) { i.d.db["playerInfo"]["notice"].Clear(); }, false, false},
      {"another version",
       [](DataEngine& i) { i.d.db["gameSettings"]["googlePlayRevControl"]["ZUV"]["versions"].Clear(); }, true,
       false},
      {"refused four times", [](DataEngine& i) { i.social.review.declineToReview(); }, true, false},
      {"reviewed", [](DataEngine& i) { i.d.db["playerInfo"]["storeReviewed"] = true; }, true, false},
      {"shared", [](DataEngine& i) { i.social.sharing.declineToShare(); }, false, true},
      {"the server is closed", [](DataEngine& i) { i.r.globalSettings.globalStatus = false; }, false, false},
  };
  for (const Case& c : cases) {
    RulesGame game(kPlayer);
    game.platform.device.share = [](const Device::Post&, auto) {};
    game.platform.device.hasStore = true;
    // Runs after both ways out of the game have been provided, since one case takes them away
    // again. Each case has its own game, so that no change reaches the next.
    c.change(game.i);
    EXPECT_EQ(share(game.i), c.share) << c.what;
    EXPECT_EQ(review(game.i), c.review) << c.what;
  }
}

TEST(Sharing, APictureIsPostedOnce) {
  RulesGame game(kPlayer);
  std::vector<Device::Post> posts;
  game.platform.device.share = [&](const Device::Post& post, auto) { posts.push_back(post); };
  Field post = game.i.d.db["gameSettings"]["shareContent"]["EN"];
  post["contentType"] = "Image";
  post["imgUrl"] = "https://example.com/a.png";
  // The order matters: the post to network 1 does not use the picture up, the first to network 0
  // still carries it, the second has no picture address, and network 2 then gets plain text as
  // well.
  for (size_t network : {1, 0, 0, 2}) game.i.social.sharing.share(shareNetworks()[network]);
  ASSERT_EQ(posts.size(), 4u);
  // The ++ in the stored text becomes a line break.
  EXPECT_EQ(posts[0].words, "one\ntwo");
  EXPECT_EQ(posts[1].kind, Device::Post::image);
  EXPECT_EQ(posts[2].imgUrl, "");
  EXPECT_EQ(posts[3].kind, Device::Post::text) << "from then on for every network";
  EXPECT_EQ(playerUpload(game.i, {})["fbImageCache"].Print(), R"(["https://example.com/a.png"])");
}

struct PlayedPrompts : testing::Test {
  TestServer server;
  TestFolder device;
  std::unique_ptr<PlayedGame> game;
  std::string opened;

  // Starts a game on the fixture's one device folder and keeps the address meant for a browser in
  // opened instead of showing a page. A failed ASSERT leaves only play, not the test that calls
  // it.
  void play(const std::function<void(StartOptions&)>& change = {}) {
    game = std::make_unique<PlayedGame>(server, device.path, change);
    game->platform.device.browse = [this](const std::string& address) { opened = address; };
    ASSERT_TRUE(game->reachesStart());
    game->logIn("grown", "grown");
    ASSERT_TRUE(game->reachesMain()) << game->hand.screen();
  }
  Value gems() { return game->player()["gem"].GetNumber(); }
};

TEST_F(PlayedPrompts, ABrowserTakesThePostAndNobodyIsPaid) {
  play([](StartOptions& options) {
    options.sharePage = "https://example.com/?on=[network]&text=[text]&link=[url]";
  });
  Value before = gems();
  game->press("Chat");
  game->press("SharePromo");
  game->hand.press("CtlShareUI/Facebook");
  // The network becomes the short FB, and text and link are percent-encoded so that their own
  // signs cannot end a parameter: a space is %20, ! is %21, : is %3A and / is %2F.
  EXPECT_EQ(
      opened,
      "https://example.com/?on=FB&text=I%20rule%20a%20city%20in%20Palisade.%20Come%20and%20build%20yours%21"
      "&link=https%3A%2F%2Fexample.com%2Fpalisade");
  game->hand.advance(1);
  game->press("Chat");
  EXPECT_TRUE(game->hand.waitFor("CtlChatUI")) << "he is not asked again today";
  EXPECT_EQ(gems(), before);
}

TEST_F(PlayedPrompts, ASharedPostIsPaidWhenTheDeviceSaysSo) {
  std::function<void(Device::Shared)> done;
  play();
  game->platform.device.share = [&](const Device::Post&, auto tell) { done = std::move(tell); };
  auto share = [&] {
    // done is emptied so that ASSERT_TRUE(done) after share proves that this post reached the
    // device, not an earlier one. The notice goes back to 0 because the prompt would otherwise not
    // be due again so soon.
    done = nullptr;
    game->engine().d.db["playerInfo"]["nextShareNotice"] = 0;
    game->press("Chat");
    game->hand.waitFor("CtlShareUI");
    game->hand.press("CtlShareUI/Twitter");
  };
  Value before = gems();
  for (auto outcome : {Device::Shared::cancelled, Device::Shared::success}) {
    share();
    ASSERT_TRUE(done);
    done(outcome);
    game->hand.advance(1);
    EXPECT_EQ(gems() - before, outcome == Device::Shared::success ? 20 : 0);
  }
  share();
  ASSERT_TRUE(done);
  // The device may answer after the game has ended. done belongs to the test and outlives the
  // game, so calling it must not reach into what was destroyed.
  game.reset();
  done(Device::Shared::success);  // nobody is there any more
}

// Walks down through shown children only, so tiles in a hidden part are not counted; the node it
// starts from is taken as shown.
int rewardsSeen(const Node& node) {
  int count = dynamic_cast<const GoodTile*>(&node) != nullptr;
  for (const Node* child : node.children())
    if (child->shown()) count += rewardsSeen(*child);
  return count;
}

TEST_F(PlayedPrompts, AReviewIsThankedOnTheWayBack) {
  play();
  Device& phone = game->platform.device;
  phone.hasStore = true;
  game->press("BtnRank");
  EXPECT_TRUE(game->hand.waitFor("CtlRankUI")) << "it is too early";
  game->hand.key(Key::escape);
  game->engine().d.db["playerInfo"]["storeReviewNextNotice"] = 0;
  Value before = gems();
  game->press("BtnRank");
  game->press("Sure");
  game->hand.advance(0.2);
  EXPECT_EQ(opened, "market://details?id=palisade");
  EXPECT_EQ(gems(), before);
  // The gems come neither with "Sure" nor with the opened store page, but when the game has lost
  // the focus and gets it back. The time between lets the game run while it is without focus.
  phone.setFocused(false);
  game->hand.advance(0.2);
  phone.setFocused(true);
  game->hand.advance(0.5);
  EXPECT_EQ(gems(), before + 50);
  ASSERT_TRUE(game->hand.sees("CtlRewardUI"));
  EXPECT_EQ(rewardsSeen(game->hand.find<CtlRewardUI>()), 10);
  EXPECT_TRUE(game->player()["storeReviewed"].b());
  EXPECT_EQ(game->engine().social.review.isReviewAllowed(), 0);
}

}  // namespace
