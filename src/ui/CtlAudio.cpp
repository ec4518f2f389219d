/*
 * Plays random music from a growing list of clips, and effects through two further players.
 * onFrame() starts the next track whenever none is playing. checkMusicList() adds tracks by way of
 * findTrack() and addTrack(), coroutines that wait without stopping the frames. Both mute settings
 * are kept in the preferences, and the buttons read the state back each frame.
 */
#include "ui/CtlAudio.h"

#include "core/Analytics.h"
#include "engine/Platform.h"
#include "net/RemoteDatabaseX.h"
#include "storage/Database.h"

namespace {
constexpr float kMusicVolume = 0.5f;
}

CtlAudio::CtlAudio(Parent parent)
    : Piece(parent), music_(platform().sound), long_(platform().sound), short_(platform().sound) {
  music_.setVolume(kMusicVolume);
  music_.mute(platform().preferences.number("MuteMusic") == 1);
  platform().pointer.clicked = [this] { click(); };
}

// The handler holds this object, so it must not outlive it.
CtlAudio::~CtlAudio() { platform().pointer.clicked = nullptr; }

void CtlAudio::play(Sound::Player& player, std::string_view effect) {
  player.play("Audio/Effects/" + std::string(effect));
}

void CtlAudio::playMusic() {
  if (music_.playing() || music_.muted()) return;
  const std::string& next = i.random.oneOf(musicClips_);
  // A missing clip is passed over; the next frame draws again.
  if (platform().sound.state(next) != Sound::State::missing) music_.play(next);
}

// --- Muting

void CtlAudio::setMuted(bool muted) {
  platform().preferences.set("Mute", int64_t{muted});
  platform().sound.setVolume(muted ? 0 : 1);
  platform().sound.pause(muted);
}

// There is no flag of its own: setMuted() puts the volume to 0, and that is what is read here.
bool CtlAudio::muted() const { return platform().sound.volume() <= 0; }

void CtlAudio::setMusicMuted(bool muted) {
  platform().preferences.set("MuteMusic", int64_t{muted});
  music_.mute(muted);
}

BtnMute::BtnMute(Parent parent, Place place) : Button(parent, {}, {}, place, colours::clear) {
  action = [this] {
    auto& u = above<UIEngine>();
    bool mute = !u.ctlAudio.muted();
    u.ctlAudio.setMuted(mute);
    u.i.analytics.event(mute ? "MuteClick" : "UnmuteClick", "", "", 1);
  };
}

void BtnMute::onFrame(float) { picture = above<UIEngine>().ctlAudio.muted() ? "musicOn" : "musicOff"; }

BtnMusic::BtnMusic(Parent parent, Place place) : Button(parent, {}, {}, place) {
  action = [this] {
    CtlAudio& audio = above<UIEngine>().ctlAudio;
    audio.musicMuted() ? audio.unmuteMusic() : audio.muteMusic();
  };
}

void BtnMusic::onFrame(float) {
  setCaption(above<UIEngine>().ctlAudio.musicMuted() ? "PlayMusic"_t : "StopMusic"_t);
}

// --- Tracks

RoutineOf<bool> CtlAudio::addTrack(std::string clip) {
  // The clip is taken by value, because the routine goes on after its caller's argument may be
  // gone. It joins musicClips_ only once it is ready, so a failed load is never drawn.
  Sound& sound = platform().sound;
  sound.load(clip);
  co_await until([&] { return sound.state(clip) != Sound::State::loading; });
  if (sound.state(clip) != Sound::State::ready) co_return false;
  musicClips_.push_back(std::move(clip));
  co_return true;
}

RoutineOf<bool> CtlAudio::findTrack(std::string name) {
  std::string file = name + "mp3";
  auto downloaded = i.d.folder / (file + ".bytes");
  Files& files = platform().files;
  // A downloaded file comes first, then the clip shipped under that name, and last a fetch from
  // the server.
  if (!files.exists(downloaded)) {
    bool shipped = co_await addTrack("Audio/" + name);
    if (shipped) co_return true;
    // One fetch for each name while this object lives, even if it fails.
    if (!requested_.insert(name).second) co_return false;
    platform().log.info("音乐文件 ", name, " 不存在 发出载入请求");
    Fetched fetched = co_await i.r.fetch(file, i.d.folder);
    if (fetched != Fetched::kept) co_return false;
  }
  auto path = files.path(downloaded);
  if (!path) co_return false;
  co_return co_await addTrack(path->string());
}

Routine CtlAudio::checkMusicList() {
  // The routine waits in between, so a second call could otherwise run beside the first and add
  // tracks twice.
  if (std::exchange(fileChecking_, true)) co_return;
  std::vector<std::string> names;
  // The names are copied, so that no view into the database is held across the waits.
  for (FieldView name : FieldView(i.d.db["gameSettings"]["musicList"])) names.push_back(name.text());
  for (const std::string& name : names) {
    // The name becomes part of a path, so anything but a plain one is skipped.
    if (!isPlainName(name) || loaded_.contains(name)) continue;
    bool found = co_await findTrack(name);
    // A name that failed is not noted, so the next check looks on the device again.
    if (found) loaded_.insert(name);
    platform().log.info("音乐文件 ", name, found ? " 载入" : " 载入失败");
  }
  fileChecking_ = false;
}
