/*
 * Takes chat messages from players and passes them on to whoever listens in the same group. Each
 * incoming body goes through take, which ties the connection to one player, checks that he belongs
 * to the group, and then registers him, subscribes him or publishes what he says. A connection has
 * to send RegGID before Sub or Pub has an effect in that group. publish stores a message before it
 * sends it, and the console's say goes the same way. groups_ remembers who listens, while
 * membership is read from the store each time.
 */
#include "server/ChatLine.h"

#include "core/VIP.h"
#include "net/Frames.h"

namespace {

constexpr int kKept = 50;  // messages of each group

// The channel is part of the record's path and the GID is its key, so each nation and each
// brotherhood has a history of its own.
std::string recordOf(const std::string& channel) { return "chat/" + channel + "/*"; }

}  // namespace

// The handler uses groups_, which is declared before line_ and so is there before the line opens
// and until after it is gone.
ChatLine::ChatLine(Realm& realm, asio::io_context& io, const std::string& address, Port::Idle idle)
    : realm_(realm), line_(realm, io, "chat", address, idle, [this](Connection& from, std::string_view body) {
        take(from, body);
      }) {
  realm.console.add("say", "say World TEXT: a message to all who play",
                    [this](std::string_view rest) -> std::string {
                      constexpr std::string_view kTo = "World ";
                      // The blank is part of what is required: Console::run trims the end of a
                      // line, so "say World" without a text is refused here.
                      if (!rest.starts_with(kTo)) throw std::runtime_error("say World TEXT");
                      publish({"World", "World"}, {{"Cmd", "Pub"},
                                                   {"GID", "World"},
                                                   {"Channel", "World"},
                                                   {"Content", rest.substr(kTo.size())},
                                                   {"SenderVIPLv", 1},
                                                   {"SenderNation", ""},
                                                   {"SenderName", kServerSpeaks},
                                                   {"SenderID", ""}});
                      return "It is said";
                    });
}

// Asked with every command and again for each listener at delivery, so a change of nation or
// brotherhood counts at once.
bool ChatLine::isIn(const std::string& uuid, const Group& group) {
  const auto& [channel, gid] = group;
  FieldView player = realm_.store.read(record::player, uuid);
  if (!player || gid.empty()) return false;
  if (channel == "World") return gid == "World";
  if (channel == "Nation") return player["playerInfo"]["nation"] == gid;
  return channel == "Brotherhood" && player["interact"]["ubid"] == gid;
}

// A connection speaks for one player, from where he has proved his password. A message that can't be read
// ends it.
void ChatLine::take(Connection& from, std::string_view body) {
  BSONObject message = decodeChat(body, kLargestMessage);
  std::string uuid = message["SenderID"].text();
  // A connection is tied to a player once. Later messages have to carry the same SenderID, or the
  // next line closes it; an empty one is refused by itself, since it would equal the uuid of a
  // connection not yet tied.
  if (from.uuid.empty() && realm_.players.isAt(uuid, from.itsAddress())) from.uuid = uuid;
  if (uuid.empty() || uuid != from.uuid) return from.close();
  from.isKnown = true;
  if (message["Type"] == "Heartbeat") return from.send(encodeChat(BSONObject{{"Type", "Heartbeat"}}));
  if (message["Type"] != "Cmd") return from.close();

  Group group{message["Channel"].text(), message["GID"].text()};
  // Whoever isn't in the group is ignored but stays connected. This comes before groups_[group],
  // which would otherwise make an entry for any name that is sent.
  if (!isIn(uuid, group)) return;
  std::vector<Listener>& listeners = groups_[group];
  // Closed connections leave their listeners behind; they are swept out when the next command for
  // the group arrives.
  std::erase_if(listeners, [](const Listener& one) { return one.connection.expired(); });
  auto listener = std::ranges::find_if(
      listeners, [&](const Listener& one) { return one.connection.lock().get() == &from; });
  // A second RegGID from the same connection does nothing, so nobody gets a message twice.
  if (message["Cmd"] == "RegGID" && listener == listeners.end()) {
    listeners.push_back({from.weak_from_this()});
  } else if (message["Cmd"] == "Sub" && listener != listeners.end()) {
    listener->subscribed = true;
    // A group in which nobody has spoken yet still gets an answer, with an empty list.
    BSONObject history = realm_.store.read(recordOf(group.first), group.second)["messages"];
    if (!history) history = BSONObject::arr();
    from.send(encodeChat(BSONObject{
        {"Type", "MsgHistory"}, {"GID", group.second}, {"Channel", group.first}, {"MsgHistory", history}}));
  } else if (message["Cmd"] == "Pub" && listener != listeners.end()) {
    // Only the content is taken from the message. Name, nation and VIP level come from the
    // server's own data.
    FieldView playerInfo = realm_.store.read(record::player, uuid)["playerInfo"];
    Value level = getVIPLevelByPoints(realm_.tables["gameSettings"]["vip"],
                                      playerInfo["vip"]["currentPoints"].GetNumber());
    publish(group, {{"Cmd", "Pub"},
                    {"GID", group.second},
                    {"Channel", group.first},
                    {"Content", message["Content"].text()},
                    {"SenderVIPLv", level},
                    {"SenderNation", playerInfo["nation"]},
                    {"SenderName", realm_.players.name(uuid)},
                    {"SenderID", uuid}});
  }
}

void ChatLine::publish(const Group& group, BSONObject message) {
  Field record = realm_.store.change(recordOf(group.first), group.second);
  record.AddField("messages", BSONObject::arr());
  Field messages = record["messages"];
  message["Type"] = "Msg";
  // None has the time of another, also where two come at once: by it their author knows which of them is back.
  Value last = FieldView(messages)[messages.Count() - 1]["TS"].GetNumber();
  // If the last message has 1000 and the clock says 1000 too, this one gets 1001; if the clock
  // says 5000, it gets 5000.
  message["TS"] = std::max<Value>(realm_.time.now(), last + 1);
  std::string frame = encodeChat(message);
  messages.Add(message);
  while (messages.Count() > kKept) messages.RemoveAt(0);
  // Nobody hears a message that could not be saved, so what players have seen is also in the
  // history.
  if (!realm_.store.save()) return;

  for (const Listener& listener : groups_[group]) {
    auto connection = listener.connection.lock();
    // Somebody who has left the group is still in the list, but gets nothing more.
    if (connection && listener.subscribed && isIn(connection->uuid, group)) connection->send(frame);
  }
}
