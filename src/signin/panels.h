#pragma once

class UIEngine;

void openRegister(UIEngine& u, bool isBind);     // or the guest who plays gets a name
void openLogin(UIEngine& u, bool isAccountAdd);  // or another account joins those of this device
