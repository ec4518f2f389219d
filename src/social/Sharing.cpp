/*
 * Offers the player a post about the game and carries it out. share() puts off the next offer,
 * builds the post from the settings for his language and gives it to the device's editor; without
 * an editor, open() puts the post into the address of a page and browses there. Only the editor
 * reports an outcome, so only that way can lead to succeed() and its reward.
 */
#include "social/Sharing.h"

#include "core/Analytics.h"
#include "core/Goods.h"
#include "core/StartOptions.h"
#include "engine/Platform.h"
#include "engine/Utf8.h"
#include "king/KingRules.h"
#include "net/RemoteDatabaseX.h"
#include "net/Web.h"
#include "storage/Database.h"

namespace {

constexpr Value kWait = 23 * kHour;

// The buttons of the panel keep references to these rows, so the table has to live as long as the
// program. A row without isShown gets no button.
constexpr ShareNetwork kNetworks[] = {
    {.name = "FB", .caption = "Facebook", .isShown = true, .remembersImages = true},
    {.name = "FBMsg", .caption = "Messenger", .isShown = true},
    {.name = "Twitter", .caption = "Twitter", .isShown = true},
    {.name = "SinaWeibo", .caption = "Weibo"},
    {.name = "WeChat", .caption = "WeChat"},
    {.name = "WeChatMoments", .caption = "Moments", .titleOnly = true},
    {.name = "QQ", .caption = "QQ"},
    {.name = "QZone", .caption = "QZone"},
};

// The last of these members that says something, with its lines.
std::string last(FieldView post, std::initializer_list<std::string_view> members) {
  std::string words;
  for (std::string_view member : members)
    if (std::string more = post[member].text(); !more.empty()) words = std::move(more);
  // In the settings "++" stands for a line break, so "Hello++friends" becomes two lines.
  return replaceAll(std::move(words), "++", "\n");
}

Device::Post::Kind kindOf(std::string_view contentType) {
  constexpr std::pair<std::string_view, Device::Post::Kind> kKinds[] = {{"Image", Device::Post::image},
                                                                        {"Webpage", Device::Post::webpage},
                                                                        {"Text", Device::Post::text},
                                                                        {"Video", Device::Post::video},
                                                                        {"App", Device::Post::app}};
  auto found =
      std::ranges::find(kKinds, contentType, &std::pair<std::string_view, Device::Post::Kind>::first);
  // A type that is not in the list, or none, becomes automatic.
  return found == std::end(kKinds) ? Device::Post::automatic : found->second;
}

Device::Post contentOf(FieldView post, const ShareNetwork& network) {
  // Later names weigh more: with "A" in text and "B" in facebookText the words are "B", and qqText
  // would beat both.
  std::string words = last(post, {"text", "androidText", "iosText", "sinaText", "facebookText", "qqText"});
  // A network that shows nothing but the title gets the words there, as long as there are any.
  return {.network = std::string(network.name),
          .title = network.titleOnly && !words.empty() ? words : last(post, {"title"}),
          .words = words,
          .imgUrl = last(post, {"imgUrl"}),
          .titleUrl = last(post, {"titleUrl"}),
          .site = last(post, {"site"}),
          .siteUrl = last(post, {"siteUrl"}),
          .url = last(post, {"url", "androidUrl"}),
          .comment = last(post, {"comment"}),
          .kind = kindOf(post["contentType"].text())};
}

}  // namespace

std::span<const ShareNetwork> shareNetworks() { return kNetworks; }

// --- The invitation

bool Sharing::hasWay() const { return i_.platform.device.share || !i_.options.sharePage.empty(); }

// The start options name the entry that holds the post, while validUntil and the gems are read
// from the entry shareContent.
FieldView Sharing::post() const { return i_.d.db["gameSettings"][i_.options.shareContent][i_.lng.lngName()]; }

// An offer needs a way to post, a post in the player's language, a date that has not run out and a
// connection. allowDebug waives only the wait and the finished notice.
bool Sharing::nextShareAvailable() const {
  FieldView playerInfo = i_.d.db["playerInfo"], content = i_.d.db["gameSettings"]["shareContent"];
  bool isTime = playerInfo["notice"]["n31Finished"].b() && playerInfo["nextShareNotice"] <= i_.d.serverTime;
  return hasWay() && (isTime || i_.options.allowDebug) && post() &&
         content["validUntil"].GetNumber() >= i_.d.serverTime && i_.r.globalStatus();
}

// Called for a refusal and for a share alike, so the next offer is 23 hours away whatever the
// player chose.
void Sharing::wait() {
  i_.d.db["playerInfo"]["nextShareNotice"] = i_.d.serverTime + kWait;
  i_.d.syncLocalDB();
}

void Sharing::declineToShare() {
  i_.analytics.event("ShareProcess", "Decline", "", 1);
  wait();
}

// --- The post

void Sharing::share(const ShareNetwork& network, std::function<void()> back) {
  i_.analytics.event("ShareProcess", "ShowEditor", network.name, 1);
  wait();
  // Has to come before contentOf, which reads the type and the picture that this may change.
  if (network.remembersImages) useImageOnce();
  Device::Post content = contentOf(post(), network);
  // This way neither calls back nor pays, since the browser tells nothing of what the player does
  // there.
  if (!i_.platform.device.share) return open(content);
  i_.platform.game().start(edit(std::move(content), std::move(back)));
}

// The device may answer when the player has logged out: then nobody waits for it any more.
Routine Sharing::edit(Device::Post content, std::function<void()> back) {
  // Owned jointly with the device's callback. If this routine is gone before the answer comes, the
  // callback still has a place to write it.
  auto outcome = std::make_shared<std::optional<Device::Shared>>();
  i_.platform.device.share(content, [outcome](Device::Shared what) { *outcome = what; });
  co_await until([&] { return outcome->has_value(); });
  // Called for each outcome, success or not, so that the caller can undo what it set up for the
  // editor.
  if (back) back();
  if (*outcome == Device::Shared::success) succeed();
}

// A picture that was posted before makes the post a text, from then on and everywhere.
void Sharing::useImageOnce() {
  // With 10 pictures noted, a new one makes 11 and the oldest is taken out. A picture that has
  // dropped out counts as new again.
  constexpr int kMost = 10;
  // A Field and not a view, because the settings themselves are changed: later calls of post() see
  // the text version, for other networks too.
  Field post = Field(i_.d.db)["gameSettings"][i_.options.shareContent][i_.lng.lngName()];
  std::string image = post["imgUrl"].text();
  // Only a post of the type Image that names a picture is remembered; others stay as they are.
  if (image.empty() || post["contentType"] != "Image") return;
  Field playerInfo = i_.d.db["playerInfo"];
  playerInfo.AddField("fbImageCache", DataTree::arr());
  Field posted = playerInfo["fbImageCache"];
  if (std::ranges::any_of(FieldView(posted), [&](FieldView one) { return one == image; })) {
    post["contentType"] = "Text";
    post["imgUrl"] = "";
  } else {
    posted.Add(image);
    while (posted.Count() > kMost) posted.RemoveAt(0);
  }
  i_.d.syncLocalDB();
}

void Sharing::open(const Device::Post& post) const {
  std::string page = i_.options.sharePage, address;
  const std::pair<std::string_view, const std::string&> places[] = {{"[network]", post.network},
                                                                    {"[title]", post.title},
                                                                    {"[text]", post.words},
                                                                    {"[url]", post.url},
                                                                    {"[imgUrl]", post.imgUrl}};
  // Goes through the page's address once and writes a new one, so a "[url]" inside the player's
  // text is not filled in again. From "x=[title]&y=[url]" it copies "x=", adds the escaped title,
  // jumps the 7 characters of "[title]" and goes on at "&".
  for (size_t at = 0; at < page.size();) {
    auto place = std::ranges::find_if(
        places, [&](const auto& one) { return std::string_view(page).substr(at).starts_with(one.first); });
    // A bracket that begins none of the known places is copied like any other character.
    if (place == std::end(places)) {
      address += page[at++];
    } else {
      address += escaped(place->second);
      at += place->first.size();
    }
  }
  i_.platform.device.browse(address);
}

void Sharing::succeed() {
  Value gems = i_.d.db["gameSettings"]["shareContent"]["gem"].GetNumber();
  // In debug this takes back the wait that share() has set, so the next offer can come at once.
  if (i_.options.allowDebug) i_.d.db["playerInfo"]["nextShareNotice"] = i_.d.serverTime;
  i_.goods.incGem(gems);
  i_.shell.toast(i_.lng.getText("ShareRewardNotice", {std::to_string(gems)}), "green", 0.5);
  i_.goods.incVIPPoints(1);
  i_.king.earnChest("share");
  // Stands after the gains and the new date, so that one sync covers them.
  i_.d.syncLocalDB();
  i_.analytics.event("ShareSuccess", "", "", 1);
}
