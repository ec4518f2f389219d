// What a player may say in which chat, what it costs him, and whether it has arrived. The days and the pace run on
// while nobody looks.
//
//   if (i.social.chat.send(chat::world, field_.value())) field_.set("");
#pragma once

#include "core/ActiveX.h"
#include "core/Deeds.h"
#include "core/Notice.h"
#include "core/Refusal.h"

// A row for each chat.
struct ChatKind {
  std::string_view channel;  // as the server names it; also the key of its title

  // What is free in a day, and the price of a message more: settings. `sent` counts the day's messages in the
  // player's data; none: all are free.
  std::string_view sent = {}, mostFree = {}, price = {};
  std::string_view paidEvent = {};

  int mostAtOnce = 0;  // within ten seconds; 0: any number
  Deed deed = {};      // of a free message
  bool isTranslated = false;
  bool hasTitles = false;  // shows what the senders are in their brotherhood
};

namespace chat {
inline constexpr ChatKind world{.channel = "World",
                                .sent = "chatWorldSend",
                                .mostFree = "maxFreeWorldChat",
                                .price = "worldChatPrice",
                                .paidEvent = "gemWorldChat",
                                .deed = deed::chatWorld,
                                .isTranslated = true},
    nation{.channel = "Nation",
           .sent = "chatNationSend",
           .mostFree = "maxFreeNationChat",
           .price = "nationChatPrice",
           .paidEvent = "gemNationChat"},
    brotherhood{.channel = "Brotherhood", .mostAtOnce = 20, .deed = deed::chatBrotherhood, .hasTitles = true},
    map{.channel = "World", .isTranslated = true};
}  // namespace chat

class Chat {
 public:
  explicit Chat(DataEngine& i);

  bool isOpen(const ChatKind& kind) const;      // he belongs to those who talk there
  Value freeLeft(const ChatKind& kind) const;   // today, where they are counted
  Value price(const ChatKind& kind) const;      // of the next one; 0: it is free
  Refusal whyNot(const ChatKind& kind) const;   // he can't pay for it
  bool isOnItsWay(const ChatKind& kind) const;  // one that is paid when it comes back from the server

  // False: it was not sent. The player is told why.
  bool send(const ChatKind& kind, const std::string& text);

  // What he has said didn't come back from the server in time; and then it did after all.
  Notice<const ChatKind&, const std::string&> missed, cameBack;

  void frame();

 private:
  struct Sent {
    const ChatKind* kind;
    std::string text;
    Value after;  // what was said last before it
    Value until;  // he waits for it no longer
    bool isPaid, isMissed = false;
  };
  struct Pace {
    Value begun = 0, closed = 0;  // ten seconds, and until when he has to wait
    int count = 0;
  };

  bool isTooFast(const ChatKind& kind) const;
  void count(const ChatKind& kind);
  void hear(std::string_view channel);
  void pay(const ChatKind& kind);

  DataEngine& i_;
  Pace pace_;
  std::deque<Sent> sent_;  // until they are back; the newest first, because an older one may be lost
};
