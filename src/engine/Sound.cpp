/*
 * Plays clips by name and mixes them in the sound device's thread. Each Player owns a Voice that
 * is listed in the Mixer; play() gives it the clip's samples if they are kept, or else has read()
 * start a job that decodes the file and serves the voices waiting for it. Short clips are kept
 * whole and shared, while a longer one gets a Stream for each voice. Whether something still plays
 * is told by the clock, not by the device. keepDevice() has to be called again and again to
 * replace a device that was lost.
 */
#include "engine/Sound.h"

#include <SDL.h>
#include <sndfile.h>

#include <future>

#include "engine/Clock.h"
#include "engine/Files.h"
#include "engine/Jobs.h"
#include "engine/Log.h"
#include "engine/Owned.h"

namespace {

constexpr int kRate = 44100;
constexpr size_t kPerSecond = kRate * 2;  // samples, left and right in turn
// Seconds. Longer clips are decoded as they play; of the longest ones nothing is heard.
constexpr double kKept = 10, kLongest = 20 * 60;

using Samples = std::vector<int16_t>;

// A file that is decoded piece by piece.
class Stream {
 public:
  static std::unique_ptr<Stream> open(const std::filesystem::path& path) {
    auto stream = std::make_unique<Stream>();
    SF_INFO& info = stream->info_;
    stream->file_.reset(sf_open(path.c_str(), SFM_READ, &info));
    if (!stream->file_ || info.channels > kChannels) return nullptr;
    if (stream->seconds() <= 0 || stream->seconds() > kLongest) return nullptr;
    stream->converted_.reset(SDL_NewAudioStream(AUDIO_F32SYS, static_cast<Uint8>(info.channels),
                                                info.samplerate, AUDIO_S16SYS, 2, kRate));
    return stream->converted_ ? std::move(stream) : nullptr;
  }

  double seconds() const { return static_cast<double>(info_.frames) / std::max(1, info_.samplerate); }

  // All of a short clip; nothing of a longer one.
  std::shared_ptr<const Samples> whole() {
    // Null means too long to keep, not a failure. Reading a short clip here uses the stream up, so
    // it is played from the samples.
    if (seconds() > kKept) return nullptr;
    auto samples = std::make_shared<Samples>();
    for (auto part = read(kPerSecond); !part.empty(); part = read(kPerSecond))
      samples->insert(samples->end(), part.begin(), part.end());
    return samples;
  }

  // Fewer than wanted: that was the end.
  std::span<const int16_t> read(size_t wanted) {
    auto bytes = static_cast<int>(wanted * sizeof(int16_t));
    while (!ended_ && SDL_AudioStreamAvailable(converted_.get()) < bytes) decode();
    piece_.resize(wanted);
    int got = std::max(0, SDL_AudioStreamGet(converted_.get(), piece_.data(), bytes));
    return {piece_.data(), static_cast<size_t>(got) / sizeof(int16_t)};
  }

 private:
  static constexpr int kChannels = 8;  // that can be mixed into two

  void decode() {
    constexpr int kFrames = 4096;
    raw_.resize(static_cast<size_t>(kFrames * info_.channels));
    sf_count_t frames = sf_readf_float(file_.get(), raw_.data(), kFrames);
    int bytes = static_cast<int>(frames) * info_.channels * static_cast<int>(sizeof(float));
    ended_ = frames <= 0 || SDL_AudioStreamPut(converted_.get(), raw_.data(), bytes) != 0;
    // Gives out what the converter still holds back for resampling; without it the end of the clip
    // would be cut.
    if (ended_) SDL_AudioStreamFlush(converted_.get());
  }

  SF_INFO info_{};
  Owned<SNDFILE, sf_close> file_;
  Owned<SDL_AudioStream, SDL_FreeAudioStream> converted_;
  std::vector<float> raw_;
  Samples piece_;
  bool ended_ = false;
};

// SDL chooses its converters at the first use, without a lock: of two clips decoded at once, one would stay silent.
void chooseConverters() {
  SDL_AudioCVT first;
  SDL_BuildAudioCVT(&first, AUDIO_F32SYS, 2, kRate, AUDIO_S16SYS, 2, kRate);
}

}  // namespace

// The mixer's mutex guards all that the structs below hold:
// main thread, jobs and the device's thread use them.
struct Sound::Clip {
  std::string name;
  State state = State::unknown;
  // `reading` can be set while the state is ready, as a long clip is opened again for each further
  // play. `reported` keeps a missing one to a single line in the log.
  bool reading = false, reported = false;
  double seconds = 0;
  std::shared_ptr<const Samples> samples;  // of a short one
};

struct Sound::Voice {
  std::shared_ptr<Clip> clip;
  // One of them, and none while the clip is read.
  std::shared_ptr<const Samples> samples;
  std::unique_ptr<Stream> stream;
  size_t at = 0;  // in the samples
  double began = 0;
  float volume = 1;
  bool muted = false;

  bool waits() const { return clip && !samples && !stream; }
  std::span<const int16_t> next(size_t count) {
    if (stream) return stream->read(count);
    if (!samples) return {};
    // Moves on, but not past the end: at 900 of 1000, a call for 512 gives the last 100 and leaves
    // `at` at 1000.
    size_t from = std::exchange(at, std::min(at + count, samples->size()));
    return {samples->data() + from, at - from};
  }
};

struct Sound::Mixer {
  explicit Mixer(const Clock& time) : clock(time) {}

  // The game's time without the pauses.
  double now() const { return (paused ? pauseBegan : clock.seconds()) - pauses; }

  void mix(std::span<float> out) {
    // Silence first, as the device plays the buffer even when mix() returns early or a voice gives
    // too little.
    std::fill(out.begin(), out.end(), 0.f);
    std::lock_guard lock(mutex);
    if (paused) return;
    for (Voice* voice : voices) {
      // A muted voice is still read, so it keeps its pace and is in the right place when it is
      // heard again. 32768 brings 16-bit samples to the range from -1 to 1.
      float gain = voice->muted ? 0 : voice->volume * volume / 32768;
      auto sound = voice->next(out.size());
      for (size_t i = 0; i < sound.size(); ++i) out[i] += gain * sound[i];
    }
  }

  std::mutex mutex;
  const Clock& clock;
  std::vector<Voice*> voices;
  float volume = 1;
  bool paused = false;
  // Paused from 10 to 15, now() stays at 10 and is 15 when the clock says 20; only ended pauses
  // are summed in `pauses`.
  double pauseBegan = 0, pauses = 0;
  int reading = 0;
  SDL_AudioDeviceID device = 0;
};

Sound::Sound(const Files& files, Jobs& jobs, const Clock& clock, Log& log, bool device)
    : files_(files), jobs_(jobs), log_(log), mixer_(std::make_shared<Mixer>(clock)) {
  chooseConverters();
  // missedAt_ stays empty here, so keepDevice() does not go looking for a device.
  if (!device) return;
  open();
  if (mixer_->device != 0) return;
  log_.info("There is no sound device");
  missedAt_ = clock.seconds();
}

Sound::~Sound() { close(); }

void Sound::open() {
  SDL_AudioSpec wish{};
  wish.freq = kRate;
  wish.format = AUDIO_F32SYS;
  wish.channels = 2;
  wish.samples = 1024;
  // A bare pointer: the mixer has to live until the device is closed, which is why close() holds a
  // share of it.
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
  if (mixer_->device != 0) SDL_PauseAudioDevice(mixer_->device, 0);
}

// SDL waits until what was mixed last has been taken. A sound server that plays nothing just now never does so: then
// the device's thread is left to itself, with the mixer that it uses.
void Sound::close() {
  if (mixer_->device == 0) return;
  // The mixer's device is 0 from here on, so it counts as closed even if SDL takes longer.
  std::packaged_task<void()> task(
      [mixer = mixer_, device = std::exchange(mixer_->device, 0)] { SDL_CloseAudioDevice(device); });
  auto closed = task.get_future();
  // Unlike that of std::async, this future doesn't wait when it is destroyed, so a closing that
  // hangs can be left behind.
  std::thread(std::move(task)).detach();
  // After a timeout the thread is still inside SDL, so the subsystem is left running.
  if (closed.wait_for(std::chrono::seconds(2)) == std::future_status::ready)
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void Sound::keepDevice() {
  constexpr double kRetry = 5;  // seconds
  if (mixer_->device != 0 && SDL_GetAudioDeviceStatus(mixer_->device) == SDL_AUDIO_STOPPED) {
    close();
    missedAt_ = mixer_->clock.seconds();
  }
  // Lost at 100, the device is tried again at 105 and, if that fails, 5 seconds after that.
  if (!missedAt_ || mixer_->clock.seconds() < *missedAt_ + kRetry) return;
  open();
  missedAt_ = mixer_->device == 0 ? std::optional(mixer_->clock.seconds()) : std::nullopt;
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
  // One Clip for each name: the job in read() finds the waiting voices by comparing these
  // pointers.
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
    // The job under way serves the new voice too: play() enters the clip in the voice before it
    // calls read(), and the job clears `reading` under the same hold of the lock in which it last
    // looked for waiting voices.
    if (clip->reading) return;
    clip->reading = true;
    if (clip->state != State::ready) clip->state = State::loading;
    ++mixer_->reading;
  }
  jobs_.run([clip, path = std::move(path), mixer = mixer_, &log = log_] {
    auto stream = path ? Stream::open(*path) : nullptr;
    std::shared_ptr<const Samples> samples = stream ? stream->whole() : nullptr;
    std::unique_lock lock(mixer->mutex);
    clip->samples = samples;
    clip->state = stream ? State::ready : State::missing;
    clip->seconds = samples  ? static_cast<double>(samples->size()) / kPerSecond
                    : stream ? stream->seconds()
                             : 0;
    if (!stream && !std::exchange(clip->reported, true)) log.info("No sound in " + clip->name);
    auto waits = [&](const Voice* voice) { return voice->clip == clip && voice->waits(); };
    // Serves the waiting voices one by one. Each begins now, so the time spent reading doesn't
    // count as played.
    while (clip->state == State::ready) {
      auto voice = std::ranges::find_if(mixer->voices, waits);
      if (voice == mixer->voices.end()) break;
      if (!samples && !stream) {  // a long clip has a stream for each voice that plays it
        // The first voice took the stream opened above, so the next needs another. The file is
        // opened without the lock to let mix() go on; voices may come or go meanwhile, so the
        // search starts again.
        lock.unlock();
        stream = Stream::open(*path);
        lock.lock();
        if (!stream) break;
        continue;
      }
      (*voice)->began = mixer->now();
      (*voice)->samples = samples;
      if (!samples) (*voice)->stream = std::move(stream);
    }
    clip->reading = false;
    --mixer->reading;
  });
}

Sound::Player::Player(Sound& sound) : sound_(sound), voice_(std::make_unique<Voice>()) {
  std::lock_guard lock(sound_.mixer_->mutex);
  sound_.mixer_->voices.push_back(voice_.get());
}

Sound::Player::~Player() {
  std::lock_guard lock(sound_.mixer_->mutex);
  // Under the lock, so mix() is not using the voice when it is freed after this.
  std::erase(sound_.mixer_->voices, voice_.get());
}

void Sound::Player::play(const std::string& name) {
  stop();
  auto clip = sound_.find(name);
  {
    std::lock_guard lock(sound_.mixer_->mutex);
    voice_->clip = clip;
    voice_->samples = clip->samples;
    voice_->at = 0;
    voice_->began = sound_.mixer_->now();
    // A long clip has no samples even when it is ready, and goes on to read() for a stream of its
    // own.
    if (voice_->samples || clip->state == State::missing) return;
  }
  // Called after the lock is released, as read() takes the same mutex.
  sound_.read(clip);
}

void Sound::Player::stop() {
  std::unique_ptr<Stream> old;  // closed outside the lock
  // Has to come after `old`: locals are destroyed in reverse order, so the lock is released before
  // the file is closed.
  std::lock_guard lock(sound_.mixer_->mutex);
  old = std::move(voice_->stream);
  voice_->samples = nullptr;
  voice_->clip = nullptr;
}

bool Sound::Player::playing() const {
  std::lock_guard lock(sound_.mixer_->mutex);
  if (!voice_->clip) return false;
  if (voice_->waits()) return voice_->clip->reading;
  // Goes by the clock rather than by what was mixed, so a clip also ends without a device.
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
