// The chat: the player's three channels, over a link that stays connected.
//
//   i.a.say("World", text);
//   i.a.newMsgReceieved.connect([this](std::string_view channel, FieldView) { ... });
#pragma once

#include "core/DataEngine.h"
#include "core/Notice.h"
#include "net/PersistentLink.h"

class ActiveX : public PersistentLink {
 public:
  ActiveX(DataEngine& i, Network& network);

  void update();  // in each fixed step

  // Send it as soon as there is a connection.
  void say(std::string_view channel, std::string_view text);  // to the player's own group there
  void addMsg(FieldView msg);

  // What was last said, oldest first.
  BSONObject broMsgReceived = BSONObject::arr(), nationMsgReceived = BSONObject::arr(),
             worldMsgReceived = BSONObject::arr();
  FieldView messages(std::string_view channel) const;
  // A channel's list has changed. With it comes the message
  // that was just said, or nothing if the list is another one.
  Notice<std::string_view, FieldView> newMsgReceieved;

 private:
  // What the server calls a channel, and which group of players talks in it: none if the player is in none.
  struct Channel {
    std::string_view name;
    BSONObject ActiveX::*messages;
    bool Badges::*isNew;
  };
  static const std::array<Channel, 3> kChannels;
  using Groups = std::array<std::string, 3>;
  Groups groups() const;
  void joinGroups();

  std::optional<Address> server() const override;
  std::string initMsg() const override;
  std::string heartbeatMsg() const override;
  OpenConnection::Decode decoder() const override;
  void handle(ResponseData message) override;

  DataEngine& i_;
  Groups groups_;  // in which the player talks over this connection
};
