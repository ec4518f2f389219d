// What waits for the player. Features raise these; the main screen shows them as badges and lowers most of
// them when the panel is opened to which they point.
#pragma once

struct Badges {
  bool newTaskDone = false;
  bool newMsgReceieved = false;
  bool newAttackReport = false;
  bool newDefenseReport = false;
  bool newInventoryAdded = false;
  bool newBroChatReceived = false, newNationChatReceived = false, newWorldChatReceived = false;
  bool newBroApplicant = false;
  bool newChestAdded = false, isChestReadyToOpen = false;
};
