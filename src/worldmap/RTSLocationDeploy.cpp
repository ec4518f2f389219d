/*
 * Lists the channels to one place and the marches heading there. `redraw` rebuilds both lists when
 * a place is set, when the panel is shown and when that place changes. In between, each channel
 * row brings its own bar and label up to date, and its button passes target and channel on to the
 * deploy panel.
 */
#include "worldmap/RTSLocationDeploy.h"

#include "core/Format.h"
#include "storage/Database.h"
#include "worldmap/MapPlace.h"
#include "worldmap/RTSDeployUI.h"

RTSLocationDeploy::RTSLocationDeploy(UIEngine& engine) : Panel(engine, "Deploy"_t) {
  marches_.whenEmpty.set("NoMarches"_t);
  i.worldMap.placeChanged.connect([this](const std::string& changed) {
    // An empty id stands for a change that may concern any place. A hidden panel can skip the
    // signal because `onShown` redraws it.
    if (shown() && (changed.empty() || changed == locationID_)) redraw();
  });
}

void RTSLocationDeploy::about(const std::string& locationID) {
  locationID_ = locationID;
  redraw();
}

void RTSLocationDeploy::redraw() {
  MapPlace place(i, locationID_);
  title.set(text("Deploy") + ": " + plain(place.getLocationName()));
  icon_.set(place.settings()["icon"].text());
  channels_.fill([&](auto& rows) {
    rows.add([&](RTSMarchChannel& row) { row.bindNormal(locationID_); });
    rows.each(place.bro()["marchChannels"],
              [&](RTSMarchChannel& row, FieldView channel) { row.bind(locationID_, channel); });
  });
  Room room(page.rest());
  // The channels get the height of at most three rows, and the marches the rest. The normal
  // channel guarantees one row, so the height, which leaves out the last gap, can't become
  // negative.
  const auto rows = static_cast<float>(std::min(channels_.count(), 3));
  channels_.place(room.top(rows * (look::line + look::gap) - look::gap));
  marchTitle_.place(room.top(24));
  marches_.place(room.rest());
  marches_.fill(place.marches(), [](RTSMarchElement& row, FieldView march) { row.bind(march); });
}

void RTSLocationDeploy::RTSMarchChannel::bindNormal(const std::string& targetCity) {
  targetCity_ = targetCity;
  // Taken from the default of `Way`, so this row and a deployment that names no channel use the
  // same one.
  channelID_ = RTSDeployUI::Way().channelID;
  startTime_ = duration_ = 0;
  owner_.set(text("Creator") + " : " + text("System"));
  slots_.set(text("BONUS") + " : - -");
}

void RTSLocationDeploy::RTSMarchChannel::bind(const std::string& targetCity, FieldView channel) {
  targetCity_ = targetCity;
  channelID_ = channel.key();
  startTime_ = channel["startTime"].GetNumber();
  duration_ = channel["duration"].GetNumber();
  owner_.set(text("Creator") + " : " + plain(channel["ownerName"].text()));
  slots_.set(std::to_string(channel["slotLeft"].GetNumber()) + "/" +
             std::to_string(channel["slotTotal"].GetNumber()));
}

void RTSLocationDeploy::RTSMarchChannel::update() {
  const bool isNormal = duration_ == 0;
  // A duration of 0 marks the normal channel and gives a full bar. Otherwise, 30 seconds into a
  // channel of 120, the bar stands at 30 of 120 while the label counts down from 90.
  isNormal ? line_.set(1.0) : line_.set(i.d.serverTime - startTime_, duration_);
  line_.label.set(isNormal ? text("RemainingPosition") + " : 9999"
                           : getCountdownText(startTime_ + duration_ - i.d.serverTime));
}

void RTSLocationDeploy::RTSMarchChannel::openDeployUI() {
  u.openOver<RTSDeployUI>(RTSDeployUI::Way{targetCity_, channelID_});
}
