// The king's chests. Playing brings one of each kind a day; they wait in slots, are prepared one after the other, and
// then opened. In his record a chest is known by its place in the list.
#pragma once

#include "core/DataEngine.h"
#include "core/Notice.h"
#include "core/Refusal.h"
#include "core/Slots.h"

class KingChests {
 public:
  explicit KingChests(DataEngine& i);

  void start();  // a player has signed in
  void frame();  // a chest becomes ready, or a new day begins, which brings those of VIP
  void countSlots();

  // `kind` is "match", "campaign", "worldWar" or "share": one of each a day. Who has the first three gets the special
  // one on top. Without a free slot nothing happens, and it can be earned later. The caller saves.
  void earn(std::string_view kind);
  bool canShare = false;  // there is a way to share the game, so there is a chest for it

  Slots slots() const;
  // The keys of texts that tell what would still bring a chest today.
  std::vector<std::string_view> waysToMore() const;

  FieldView list() const { return record()["slotData"]; }
  bool isSpecial(Value id) const { return list()[id]["type"] == "specialChest"; }
  bool isReady(Value id) const { return list()[id]["canActivate"].b(); }
  bool isPreparing(Value id) const { return preparingUntil() > 0 && record()["openingChestID"] == id; }
  Value preparingUntil() const;  // 0: none is being prepared
  Refusal whyWait() const;       // while one is, the others can be neither prepared nor opened

  Refusal prepare(Value id);
  void gemRequestOpen(Value id);  // asks whether gems shall open the one that is being prepared
  Refusal open(Value id);
  // What can be tapped out of the special chest, which leaves its slot with that. Empty: there is no such chest.
  BSONObject beginTapping(Value id);
  Notice<> opened;

 private:
  FieldView record() const;
  Field record();
  FieldView settings() const;
  bool isEarned(std::string_view kind) const;
  bool hasFreeSlot() const;
  void add(std::string_view kind);
  void getReady();
  void remove(Value id);
  BSONObject special(FieldView chest) const;  // what the player can tap out of it

  DataEngine& i_;
};
