// The game's sound: a track of music at all times, and the effects that panels play.
#pragma once

#include "engine/Button.h"
#include "engine/Sound.h"
#include "ui/Piece.h"

class CtlAudio : public Piece {
 public:
  explicit CtlAudio(Parent parent);
  ~CtlAudio() override;

  void click() { play(short_, "click"); }
  void chestOpen() { play(long_, "chestOpen"); }
  void triumph() { play(long_, "triumph"); }
  void councilOpen() { play(long_, "councilClip"); }
  void battleChoiceUI() { play(short_, "battleOpen"); }
  void select(std::string_view building) { play(short_, building); }  // the sound of its kind

  // Effects still sound. The device remembers it.
  void muteMusic() { setMusicMuted(true); }
  void unmuteMusic() { setMusicMuted(false); }
  bool musicMuted() const { return music_.muted(); }

  // Everything. The device remembers it.
  void setMuted(bool muted);
  bool muted() const;

  // Brings the tracks that the server names: from the device, or once over the link.
  Routine checkMusicList();

 protected:
  void onFrame(float) override { playMusic(); }

 private:
  void setMusicMuted(bool muted);
  static void play(Sound::Player& player, std::string_view effect);
  void playMusic();
  RoutineOf<bool> addTrack(std::string clip);
  RoutineOf<bool> findTrack(std::string name);

  Sound::Player music_, long_, short_;
  std::vector<std::string> musicClips_{"Audio/city"};
  std::set<std::string> loaded_, requested_;
  bool fileChecking_ = false;
};

// These show what a press will do.
class BtnMute : public Button {
 public:
  explicit BtnMute(Parent parent, Place place = {});

 protected:
  void onFrame(float) override;
};

class BtnMusic : public Button {
 public:
  explicit BtnMusic(Parent parent, Place place = {});

 protected:
  void onFrame(float) override;
};
