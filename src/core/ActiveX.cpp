/*
 * Keeps the chat of three channels over one lasting connection. update compares the player's
 * groups with those last used and connects anew when they differ; initMsg then signs up for each
 * group. handle sorts what arrives into the list of its channel, sets the badge and announces the
 * change. The table kChannels ties these together, and its order is also that of Groups.
 */
#include "core/ActiveX.h"

#include "core/Accounts.h"
#include "core/Membership.h"
#include "core/Sender.h"
#include "core/StartOptions.h"
#include "net/Masked.h"
#include "storage/Database.h"

namespace {
constexpr int kMostMessages = 50;
constexpr std::string_view kWorld = "World";  // the channel, and its one group
}  // namespace

// A place in this table is also the place in Groups, so a new channel needs an entry here and one
// in groups(), both at the same position.
const std::array<ActiveX::Channel, 3> ActiveX::kChannels = {{
    {"Brotherhood", &ActiveX::broMsgReceived, &Badges::newBroChatReceived},
    {"Nation", &ActiveX::nationMsgReceived, &Badges::newNationChatReceived},
    {kWorld, &ActiveX::worldMsgReceived, &Badges::newWorldChatReceived},
}};

ActiveX::ActiveX(DataEngine& i, Network& network) : PersistentLink(network, "ActiveX", 3), i_(i) {
  heartbeatInterval = i.options.activeXHeartbeatInterval;
}

ActiveX::Groups ActiveX::groups() const {
  return {getUBID(i_), i_.accounts.getPlayerNation(), std::string(kWorld)};
}

void ActiveX::update() {
  joinGroups();
  PersistentLink::update();
}

// The server is told of the groups when a connection begins, so other groups need another one.
void ActiveX::joinGroups() {
  // groups_ gets the new groups before the connection is renewed, because initMsg reads them from
  // there.
  Groups now = groups(), before = std::exchange(groups_, now);
  if (now == before) return;
  connectAnew();
  for (size_t n = 0; n < kChannels.size(); ++n) {
    // A channel whose group is the same keeps its messages and badge, though the connection is
    // renewed for all.
    if (now[n] == before[n]) continue;
    this->*kChannels[n].messages = {};  // nobody knows yet what was said there
    i_.badges.*kChannels[n].isNew = false;
    newMsgReceieved(kChannels[n].name, {});
  }
}

// A channel name that is not in the table sends nothing.
void ActiveX::say(std::string_view channel, std::string_view text) {
  for (size_t n = 0; n < kChannels.size(); ++n) {
    if (kChannels[n].name != channel) continue;
    addMsg(BSONObject{
        {"Type", "Cmd"}, {"Cmd", "Pub"}, {"GID", groups()[n]}, {"Channel", channel}, {"Content", text}});
  }
}

FieldView ActiveX::messages(std::string_view channel) const {
  auto found = std::ranges::find(kChannels, channel, &Channel::name);
  return found == kChannels.end() ? FieldView() : FieldView(this->*found->messages);
}

void ActiveX::addMsg(FieldView msg) { addFrame(encodeChat(signedMessage(i_, msg))); }

std::optional<Address> ActiveX::server() const { return i_.r.session.msgServer; }
OpenConnection::Decode ActiveX::decoder() const {
  return [](std::string_view body) { return ResponseData{.secret = decodeChat(body)}; };
}

std::string ActiveX::initMsg() const {
  std::string frames;
  auto add = [&](size_t channel, std::string_view cmd, std::string_view content) {
    BSONObject message{{"Type", "Cmd"},
                       {"Cmd", cmd},
                       {"GID", groups_[channel]},
                       {"Channel", kChannels[channel].name},
                       {"Content", content}};
    frames += encodeChat(signedMessage(i_, message));
  };
  for (size_t n = 0; n < kChannels.size(); ++n) {
    // An empty group is passed over, so a player without a brotherhood signs up for the other
    // channels only.
    if (groups_[n].empty()) continue;
    add(n, "RegGID", "test");
    add(n, "Sub", "");
  }
  return frames;
}

std::string ActiveX::heartbeatMsg() const {
  return encodeChat(signedMessage(i_, BSONObject{{"Type", "Heartbeat"}}));
}

void ActiveX::handle(ResponseData received) {
  FieldView message = received.secret;
  if (i_.options.allowDebug) note("Response ", masked(message));
  if (message["Type"] == "Heartbeat") return heartbeatAnswered();
  bool isHistory = message["Type"] == "MsgHistory";
  if (!isHistory && message["Type"] != "Msg") return;

  for (size_t n = 0; n < kChannels.size(); ++n) {
    const Channel& channel = kChannels[n];
    if (message["Channel"] != channel.name) continue;
    // World takes any message of its channel. The others also compare the group, so a late message
    // from a group that he has left is dropped.
    bool isOurs = channel.name == kWorld || (!groups_[n].empty() && message["GID"] == groups_[n]);
    if (!isOurs) return;
    BSONObject& messages = this->*channel.messages;
    // A history replaces the whole list and leaves the badge alone. A single message is added at
    // the end and sets the badge; the 51st pushes out the oldest.
    if (isHistory) {
      messages = message["MsgHistory"];
      return newMsgReceieved(channel.name, {});
    }
    messages.Add(message);
    while (messages.Count() > kMostMessages) messages.RemoveAt(0);
    i_.badges.*channel.isNew = true;
    return newMsgReceieved(channel.name, message);
  }
}
