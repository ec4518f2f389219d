// What waits for the player to look at it. Rules raise these; the panel that shows the news lowers them.
#pragma once

struct CtlNoticeSystem {
  bool newTaskDone = false;
  bool newMsgReceieved = false, newAttackReport = false, newDefenseReport = false;
  bool newInventoryAdded = false;
  bool newBroChatReceived = false, newNationChatReceived = false, newWorldChatReceived = false;
  bool newBroApplicant = false;
  bool isChestReadyToOpen = false, newChestAdded = false;  // of the king's chests
};
