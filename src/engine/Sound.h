// Music and effects. A clip is named like an asset, without its ending ("Audio/Effects/click"), or by the
// absolute path of a file; WAV, OGG and MP3 are read, in a job, and long ones as they play. Without the clip
// or a device there is silence, and everything else stays the same.
#pragma once

#include "std.h"

class Clock;
class Files;
class Jobs;
class Log;

class Sound {
 public:
  Sound(const Files& files, Jobs& jobs, const Clock& clock, Log& log, bool device = true);
  ~Sound();

  enum class State { unknown, loading, ready, missing };
  void load(const std::string& clip);  // starts to read it; a missing one is looked for again
  State state(const std::string& clip) const;
  bool busy() const;  // some clip is being read
  void keepDevice();  // each frame: looks for one again while there is none, or after it has gone

  void setVolume(float volume);  // of all players, 0..1
  float volume() const;
  void pause(bool on);  // all players stand still, and still count as playing
  bool paused() const;

  class Player;

 private:
  struct Clip;
  struct Voice;
  struct Mixer;

  void open();
  void close();
  std::shared_ptr<Clip> find(const std::string& name);
  void read(const std::shared_ptr<Clip>& clip);

  const Files& files_;
  Jobs& jobs_;
  Log& log_;
  std::map<std::string, std::shared_ptr<Clip>> clips_;
  std::shared_ptr<Mixer> mixer_;
  std::optional<double> missedAt_;  // the device, by the game's clock
};

// Plays one clip at a time.
class Sound::Player {
 public:
  explicit Player(Sound& sound);
  ~Player();
  Player(const Player&) = delete;
  Player& operator=(const Player&) = delete;

  void play(const std::string& clip);  // from its start, cutting off what plays
  void stop();
  bool playing() const;  // by the game's clock, muted or not, until the clip's length is over

  void mute(bool on);
  bool muted() const;
  void setVolume(float volume);
  float volume() const;

 private:
  Sound& sound_;
  std::shared_ptr<Voice> voice_;
};
