// Players tell others of the game on social networks. What they post stands in the server's settings.
#pragma once

#include "core/DataEngine.h"
#include "engine/Device.h"
#include "engine/Routine.h"

struct ShareNetwork {
  std::string_view name;         // as the device knows it, and for the analytics
  std::string_view caption;      // as people know it
  bool isShown = false;          // has a button
  bool remembersImages = false;  // a picture is posted there once
  bool titleOnly = false;        // it shows nothing else
};
std::span<const ShareNetwork> shareNetworks();

class Sharing {
 public:
  explicit Sharing(DataEngine& i) : i_(i) {}

  bool nextShareAvailable() const;  // the player may be asked now
  void declineToShare();
  // Opens the editor of that network, or the page that takes its place. `back` is called when the player has
  // come back from the editor: never, if there is only a page.
  void share(const ShareNetwork& network, std::function<void()> back = {});

 private:
  bool hasWay() const;
  FieldView post() const;  // in his language
  void useImageOnce();
  Routine edit(Device::Post content, std::function<void()> back);
  void open(const Device::Post& post) const;
  void succeed();
  void wait();

  DataEngine& i_;
};
