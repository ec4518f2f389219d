// Leads from the map back to the city.
#pragma once

#include "core/DataEngine.h"
#include "engine/Button.h"
#include "storage/LngManager.h"

class RTSQuit : public Button {
 public:
  RTSQuit(Parent parent, DataEngine& i)
      : Button(parent, "", [&i] { i.shell.exitRTS(); }, {724, 572, 220, 48}), i_(i) {}

 protected:
  void onShown() override { setCaption(i_.lng.getText("RTSQuit")); }

 private:
  DataEngine& i_;
};
