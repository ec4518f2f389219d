/*
 * Sends chat messages, limits their pace, counts the free ones and charges for the others. A free
 * message is counted as soon as it is said. A paid one waits in sent_ until hear finds it among
 * the channel's messages, and only then are the gems spent. frame reports what has not come back
 * after ten seconds, but keeps it in sent_, so that a late return can still be announced and
 * charged.
 */
#include "social/Chat.h"

#include "core/Analytics.h"
#include "core/Goods.h"
#include "core/Membership.h"
#include "core/Period.h"
#include "engine/Utf8.h"
#include "storage/Database.h"

namespace {

constexpr Period kToday{.until = "nextFreeChatReset", .fresh = R"({"chatWorldSend":0,"chatNationSend":0})"};

}  // namespace

Chat::Chat(DataEngine& i) : i_(i) {
  i.a.newMsgReceieved.connect([this](std::string_view channel, FieldView) { hear(channel); });
}

bool Chat::isOpen(const ChatKind& kind) const {
  return kind.channel != chat::brotherhood.channel || isPlayerInBrotherhood(i_);
}

Value Chat::freeLeft(const ChatKind& kind) const {
  Value sent = kToday.read(i_.d.db["playerInfo"], i_.d.serverTime)[kind.sent].GetNumber();
  // The floor matters because paid messages are counted too: with 5 free and 7 sent, 0 are left
  // and not -2.
  return std::max<Value>(0, i_.d.db["gameSettings"][kind.mostFree].GetNumber() - sent);
}

Value Chat::price(const ChatKind& kind) const {
  return kind.sent.empty() || freeLeft(kind) > 0 ? 0 : i_.d.db["gameSettings"][kind.price].GetNumber();
}

Refusal Chat::whyNot(const ChatKind& kind) const {
  if (i_.goods.held(good::gem) >= price(kind)) return {};
  return {.reason = Refusal::missing, .key = "GemNotEnough"};
}

// Compared by channel and not by kind, so a paid world message on its way also holds back the map
// chat, which uses "World" too. After its ten seconds it holds back nothing.
bool Chat::isOnItsWay(const ChatKind& kind) const {
  return std::ranges::any_of(sent_, [&](const Sent& one) {
    return one.isPaid && one.kind->channel == kind.channel && i_.d.serverTime < one.until;
  });
}

bool Chat::isTooFast(const ChatKind& kind) const {
  return kind.mostAtOnce > 0 && i_.d.serverTime < pace_.closed;
}

void Chat::count(const ChatKind& kind) {
  Value now = i_.d.serverTime;
  if (kind.mostAtOnce > 0) {
    // A window of ten seconds begins with the first message after the last one ran out. With a
    // limit of 20, the twentieth message in it closes the chat for a minute; by the end of that
    // minute the window is over, so the next message starts again from 1.
    if (now - pace_.begun > 10 * kSecond) pace_ = {.begun = now};
    if (++pace_.count >= kind.mostAtOnce) pace_.closed = now + kMinute;
  }
  if (kind.sent.empty()) return;
  kToday.enter(i_.d.db["playerInfo"], now)[kind.sent].IncNumber(1);
  i_.d.syncLocalDB();
}

bool Chat::send(const ChatKind& kind, const std::string& text) {
  auto refuse = [&](std::string_view key) {
    i_.shell.toast(i_.lng.getText(key), "red");
    return false;
  };
  // Taken before count changes the number of free messages, so the whole call treats this message
  // as either free or paid.
  Value cost = price(kind);
  if (whyNot(kind) || isOnItsWay(kind)) return false;
  i_.analytics.event("ChatSendMsg", "", "", 1);
  if (!i_.a.isConnected()) {
    refuse("MsgServerNotAvailable");
    // Only a paid message stops here. A free one goes on through the checks below, and is recorded
    // and counted like others.
    if (cost > 0) return false;
  }
  if (isTooFast(kind) || (text.empty() && kind.mostAtOnce > 0)) return refuse("MsgTooFast");
  if (foldName(text).empty()) return false;  // nothing could be seen

  // The time of the newest message known so far lets hear tell the return of this one from an
  // older message with the same words.
  FieldView said = i_.a.messages(kind.channel);
  sent_.push_front({.kind = &kind,
                    .text = text,
                    .after = said[said.Count() - 1]["TS"].GetNumber(),
                    .until = i_.d.serverTime + 10 * kSecond,
                    .isPaid = cost > 0});
  i_.a.say(kind.channel, text);
  // A paid message is counted in pay, after its return; counting it here as well would count it
  // twice. It also earns no deed.
  if (cost > 0) return true;
  count(kind);
  if (kind.deed != Deed{}) i_.deeds.did(kind.deed);
  return true;
}

// isMissed makes sure that each message is reported once. Several that run out in the same frame
// share one toast, though missed is raised for each.
void Chat::frame() {
  bool isNews = false;
  for (Sent& one : sent_) {
    if (one.isMissed || i_.d.serverTime < one.until) continue;
    one.isMissed = isNews = true;
    missed(*one.kind, one.text);
  }
  if (isNews) i_.shell.toast(i_.lng.getText("MsgMissed"), "red");
}

// The server sends each message to its author too: then the others have it.
void Chat::hear(std::string_view channel) {
  for (FieldView message : i_.a.messages(channel)) {
    auto isIt = [&](const Sent& one) {
      return one.kind->channel == channel && message["SenderID"] == i_.d.uuid &&
             message["Content"] == one.text && message["TS"] > one.after;
    };
    auto one = std::ranges::find_if(sent_, isIt);
    if (one == sent_.end()) continue;
    // Copied because erase destroys the entry, while its kind, text and flags are needed further
    // down.
    const Sent back = *one;
    sent_.erase(one);
    // Who has said the same again, because he heard nothing, pays for that when it is back itself.
    for (Sent& other : sent_)
      if (isIt(other)) other.after = message["TS"].GetNumber();
    if (back.isMissed) cameBack(*back.kind, back.text);
    if (back.isPaid) pay(*back.kind);
  }
}

void Chat::pay(const ChatKind& kind) {
  // Read from the settings and not from price(), which would give 0 if a new day with free
  // messages had begun since it was sent.
  Value cost = i_.d.db["gameSettings"][kind.price].GetNumber();
  if (i_.goods.spend({{good::gem, cost}}, kind.paidEvent, [&] { count(kind); }))
    i_.analytics.event(kind.paidEvent, "", "", -cost);
}
