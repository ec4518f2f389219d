// The channels through which troops can march to a place of the map, and those who are on their way there.
#pragma once

#include "engine/RowList.h"
#include "ui/Panel.h"
#include "worldmap/RTSMarchElement.h"

class RTSLocationDeploy : public Panel {
 public:
  explicit RTSLocationDeploy(UIEngine& u);

  void about(const std::string& locationID);

 protected:
  void onShown() override { redraw(); }

 private:
  // The one of the system is always open; that of the player's brotherhood has slots, and ends.
  class RTSMarchChannel : public ListRow {
   public:
    using ListRow::ListRow;
    void bindNormal(const std::string& targetCity);
    void bind(const std::string& targetCity, FieldView channel);

   protected:
    void update() override;

   private:
    void openDeployUI();

    std::string targetCity_, channelID_;
    Value startTime_ = 0, duration_ = 0;  // 0: it never ends
    Button deploy_{this, "Deploy"_t, [this] { openDeployUI(); }, row.right({150, look::touch}), look::yes};
    Text slots_{this, {}, row.right(110), look::centred(look::body)};
    Bar line_{this, row.right({270, 28})};
    Text owner_{this, {}, row.rest(), look::heading};
  };

  void redraw();

  std::string locationID_;
  Room head_{page.top(44)};
  Image icon_{this, {}, head_.left({44, 44})};
  Text channelTitle_{this, "ChannelList"_t, head_.rest(), look::heading};
  RowList<RTSMarchChannel> channels_{this};
  Text marchTitle_{this, "MarchList"_t, {}, look::heading};
  RowList<RTSMarchElement> marches_{this};
};
