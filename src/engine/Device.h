// What the game knows of the device that it runs on, and asks of it.
#pragma once

#include "std.h"

class Device {
 public:
  explicit Device(std::string language = {});  // the system's, unless one is given

  // "de", "en" ...; Chinese is "zh-CN" or "zh-TW", by its letters.
  const std::string& language() const { return language_; }
  static std::string languageOf(std::string_view locale);  // "de_AT.UTF-8" is "de"

  enum class Orientation { landscape, portrait };
  Orientation orientation = Orientation::landscape;
  int quality = 5;  // how much the picture may cost; more is better

  bool focused() const { return focused_; }    // has the player's input
  bool paused() const { return paused_; }      // in the background, or the screen is off
  std::function<void(bool)> onFocus, onPause;  // called when it changes
  void setFocused(bool on) { change(focused_, on, onFocus); }
  void setPaused(bool on) { change(paused_, on, onPause); }

  // --- The world outside the game.
  std::function<void(const std::string& address)> browse;
  std::string storePage = "market://details?id=";  // of a game, whose identifier follows
  void openStore(std::string_view id) const { browse(storePage + std::string(id)); }
  // Installs a new version of this game. False: the package is another's, by its name or signer. Where there
  // is no function, nothing can be installed.
  std::function<bool(const std::filesystem::path& package)> install;

  bool hasStore = false;  // a player can write there what he thinks of the game

  // A post for a social network. Without a network the player chooses one.
  struct Post {
    enum Kind { automatic, text, image, webpage, video, app };
    std::string network, title, words, imgUrl, titleUrl, site, siteUrl, url, comment;
    Kind kind = automatic;
  };
  enum class Shared { success, failure, cancelled };
  // Opens the editor of that network and tells, on the main thread, what became of it. Where there is no
  // function, a browser may open a page instead.
  std::function<void(const Post& post, std::function<void(Shared)> done)> share;

  void quit() { quitting_ = true; }  // the program ends after this frame
  bool quitting() const { return quitting_; }

 private:
  static void change(bool& state, bool on, const std::function<void(bool)>& tell) {
    if (std::exchange(state, on) != on && tell) tell(on);
  }

  std::string language_;
  bool focused_ = true, paused_ = false, quitting_ = false;
};
