#pragma once

class UIEngine;

void addSignInPanels(UIEngine& u);

void openBindAccount(UIEngine& u);    // the guest who plays gets a name
void openSwitchAccount(UIEngine& u);  // another account joins those of this device
