#include "engine/Sound.h"

#include <SDL.h>
#include <sndfile.h>

#include "engine/Clock.h"
#include "engine/Files.h"
#include "engine/Jobs.h"
#include "engine/Log.h"
#include "engine/Owned.h"

namespace {

constexpr int kRate = 44100;
constexpr size_t kPerSecond = kRate * 2;  // samples, left and right in turn
constexpr size_t kLongest = 20 * 60 * kPerSecond;
constexpr size_t kKept = 10 * kPerSecond;  // longer clips leave the memory with their last player

using Samples = std::vector<int16_t>;

std::shared_ptr<const Samples> decode(const std::filesystem::path& path) {
  SF_INFO info{};
  Owned<SNDFILE, sf_close> file(sf_open(path.c_str(), SFM_READ, &info));
  if (!file) return {};
  Owned<SDL_AudioStream, SDL_FreeAudioStream> stream(SDL_NewAudioStream(
      AUDIO_F32SYS, static_cast<Uint8>(info.channels), info.samplerate, AUDIO_S16SYS, 2, kRate));
  if (!stream) return {};

  auto samples = std::make_shared<Samples>();
  auto drain = [&] {
    int bytes = SDL_AudioStreamAvailable(stream.get());
    size_t had = samples->size();
    samples->resize(had + static_cast<size_t>(bytes) / sizeof(int16_t));
    SDL_AudioStreamGet(stream.get(), samples->data() + had, bytes);
  };
  constexpr int frames = 4096;
  std::vector<float> part(static_cast<size_t>(frames * info.channels));
  while (sf_count_t read = sf_readf_float(file.get(), part.data(), frames)) {
    int bytes = static_cast<int>(read) * info.channels * static_cast<int>(sizeof(float));
    if (read < 0 || SDL_AudioStreamPut(stream.get(), part.data(), bytes) != 0) return {};
    drain();
    if (samples->size() > kLongest) return {};
  }
  SDL_AudioStreamFlush(stream.get());
  drain();
  return samples->empty() ? nullptr : samples;
}

}  // namespace

// The mixer's mutex guards all that the structs below hold:
// main thread, jobs and the device's thread use them.
struct Sound::Clip {
  std::string name;
  State state = State::unknown;
  bool reading = false, reported = false;
  double seconds = 0;
  std::weak_ptr<const Samples> samples;
  std::shared_ptr<const Samples> kept;
};

struct Sound::Voice {
  std::shared_ptr<Clip> clip;
  std::shared_ptr<const Samples> samples;  // none while they are read
  size_t at = 0;
  double began = 0;
  float volume = 1;
  bool muted = false;

  void begin(std::shared_ptr<const Samples> what, double now) {
    samples = std::move(what);
    began = now;
    at = 0;
  }
};

struct Sound::Mixer {
  explicit Mixer(const Clock& time) : clock(time) {}

  // The game's time without the pauses.
  double now() const { return (paused ? pauseBegan : clock.seconds()) - pauses; }

  void mix(std::span<float> out) {
    std::fill(out.begin(), out.end(), 0.f);
    std::lock_guard lock(mutex);
    if (paused) return;
    for (Voice* voice : voices) {
      if (!voice->samples) continue;
      float gain = voice->muted ? 0 : voice->volume * volume / 32768;
      size_t count = std::min(out.size(), voice->samples->size() - voice->at);
      const int16_t* from = voice->samples->data() + voice->at;
      for (size_t i = 0; i < count; ++i) out[i] += gain * from[i];
      voice->at += count;
    }
  }

  std::mutex mutex;
  const Clock& clock;
  std::vector<Voice*> voices;
  float volume = 1;
  bool paused = false;
  double pauseBegan = 0, pauses = 0;
  int reading = 0;
  SDL_AudioDeviceID device = 0;
};

Sound::Sound(const Files& files, Jobs& jobs, const Clock& clock, Log& log, bool device)
    : files_(files), jobs_(jobs), log_(log), mixer_(std::make_shared<Mixer>(clock)) {
  if (!device) return;
  SDL_AudioSpec wish{};
  wish.freq = kRate;
  wish.format = AUDIO_F32SYS;
  wish.channels = 2;
  wish.samples = 1024;
  wish.userdata = mixer_.get();
  wish.callback = [](void* mixer, Uint8* out, int bytes) {
    static_cast<Mixer*>(mixer)->mix(
        {reinterpret_cast<float*>(out), static_cast<size_t>(bytes) / sizeof(float)});
  };
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) {
    // Opening what isn't there would print a page of the sound system's errors.
    if (SDL_GetNumAudioDevices(0) != 0) mixer_->device = SDL_OpenAudioDevice(nullptr, 0, &wish, nullptr, 0);
    if (mixer_->device == 0) SDL_QuitSubSystem(SDL_INIT_AUDIO);
  }
  if (mixer_->device == 0) {
    log_.info("There is no sound device");
  } else {
    SDL_PauseAudioDevice(mixer_->device, 0);
  }
}

Sound::~Sound() {
  if (mixer_->device == 0) return;
  SDL_CloseAudioDevice(mixer_->device);
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void Sound::load(const std::string& name) {
  auto clip = find(name);
  if (state(name) != State::ready) read(clip);
}

Sound::State Sound::state(const std::string& name) const {
  auto found = clips_.find(name);
  if (found == clips_.end()) return State::unknown;
  std::lock_guard lock(mixer_->mutex);
  return found->second->state;
}

bool Sound::busy() const {
  std::lock_guard lock(mixer_->mutex);
  return mixer_->reading > 0;
}

void Sound::setVolume(float volume) {
  std::lock_guard lock(mixer_->mutex);
  mixer_->volume = std::clamp(volume, 0.f, 1.f);
}

float Sound::volume() const {
  std::lock_guard lock(mixer_->mutex);
  return mixer_->volume;
}

void Sound::pause(bool on) {
  std::lock_guard lock(mixer_->mutex);
  if (on == mixer_->paused) return;
  double now = mixer_->clock.seconds();
  if (!on) mixer_->pauses += now - mixer_->pauseBegan;
  mixer_->pauseBegan = now;
  mixer_->paused = on;
}

bool Sound::paused() const {
  std::lock_guard lock(mixer_->mutex);
  return mixer_->paused;
}

std::shared_ptr<Sound::Clip> Sound::find(const std::string& name) {
  auto& clip = clips_[name];
  if (!clip) {
    clip = std::make_shared<Clip>();
    clip->name = name;
  }
  return clip;
}

// Reads the clip's samples unless that is under way.
void Sound::read(const std::shared_ptr<Clip>& clip) {
  std::optional<std::filesystem::path> path;
  std::error_code error;
  if (std::filesystem::path(clip->name).is_absolute()) {
    path = clip->name;
  } else {
    for (const char* ending : {".ogg", ".mp3", ".wav"}) {
      path = files_.assetPath(clip->name + ending);
      if (!path || std::filesystem::exists(*path, error)) break;
    }
  }

  {
    std::lock_guard lock(mixer_->mutex);
    if (clip->reading) return;
    clip->reading = true;
    if (clip->state != State::ready) clip->state = State::loading;
    ++mixer_->reading;
  }
  jobs_.run([clip, path = std::move(path), mixer = mixer_, &log = log_] {
    std::shared_ptr<const Samples> samples;
    try {
      if (path) samples = decode(*path);
    } catch (const std::exception&) {
      // Too large for the memory: silence.
    }
    std::lock_guard lock(mixer->mutex);
    clip->reading = false;
    clip->state = samples ? State::ready : State::missing;
    --mixer->reading;
    if (!samples) {
      if (!std::exchange(clip->reported, true)) log.info("No sound in " + clip->name);
      return;
    }
    clip->samples = samples;
    if (samples->size() <= kKept) clip->kept = samples;
    clip->seconds = static_cast<double>(samples->size()) / kPerSecond;
    for (Voice* voice : mixer->voices) {
      if (voice->clip == clip && !voice->samples) voice->begin(samples, mixer->now());
    }
  });
}

Sound::Player::Player(Sound& sound) : sound_(sound), voice_(std::make_unique<Voice>()) {
  std::lock_guard lock(sound_.mixer_->mutex);
  sound_.mixer_->voices.push_back(voice_.get());
}

Sound::Player::~Player() {
  std::lock_guard lock(sound_.mixer_->mutex);
  std::erase(sound_.mixer_->voices, voice_.get());
}

void Sound::Player::play(const std::string& name) {
  auto clip = sound_.find(name);
  std::shared_ptr<const Samples> old;  // freed outside the lock
  {
    std::lock_guard lock(sound_.mixer_->mutex);
    old = std::move(voice_->samples);
    voice_->clip = clip;
    voice_->begin(clip->samples.lock(), sound_.mixer_->now());
    if (voice_->samples || clip->state == State::missing) return;
  }
  sound_.read(clip);
}

void Sound::Player::stop() {
  std::shared_ptr<const Samples> old;
  std::lock_guard lock(sound_.mixer_->mutex);
  old = std::move(voice_->samples);
  voice_->clip = nullptr;
}

bool Sound::Player::playing() const {
  std::lock_guard lock(sound_.mixer_->mutex);
  if (!voice_->clip) return false;
  if (!voice_->samples) return voice_->clip->reading;
  return sound_.mixer_->now() - voice_->began < voice_->clip->seconds;
}

void Sound::Player::mute(bool on) {
  std::lock_guard lock(sound_.mixer_->mutex);
  voice_->muted = on;
}

bool Sound::Player::muted() const {
  std::lock_guard lock(sound_.mixer_->mutex);
  return voice_->muted;
}

void Sound::Player::setVolume(float volume) {
  std::lock_guard lock(sound_.mixer_->mutex);
  voice_->volume = std::clamp(volume, 0.f, 1.f);
}

float Sound::Player::volume() const {
  std::lock_guard lock(sound_.mixer_->mutex);
  return voice_->volume;
}
