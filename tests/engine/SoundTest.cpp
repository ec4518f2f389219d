/*
 * Plays clips that are written on the spot with libsndfile, and checks how long they last, which
 * state they reach and what arrives at the device. The plain fixture goes without a device and
 * measures by the game's clock, which the tests move by hand. The one derived from it lets SDL
 * write its output to files and reads them while the sound is running; there a mix is recognised
 * by the sum of its levels. Clips are read by background jobs, so a test lets these settle before
 * it relies on a state or a length.
 */
#include "engine/Sound.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <sndfile.h>
#include <sys/ioctl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <future>

#include "engine/Clock.h"
#include "engine/Files.h"
#include "engine/Jobs.h"
#include "engine/Log.h"
#include "tests/shared/TestFolder.h"

namespace {

// The order of the members matters: `files` is built from `folder` and `log`, which must exist
// before it.
struct SoundTest : testing::Test {
  TestFolder folder;
  Log log{false};
  Clock clock;
  Jobs jobs{2};
  Files files{folder / "data", folder / "assets", log};

  // A clip in which every sample has the same level.
  std::string record(const std::string& name, int format, int rate, int channels, double seconds,
                     float level = 0.25f) {
    auto path = folder / name;
    std::filesystem::create_directories(path.parent_path());
    SF_INFO info{};
    info.samplerate = rate;
    info.channels = channels;
    info.format = format;
    SNDFILE* file = sf_open(path.c_str(), SFM_WRITE, &info);
    EXPECT_TRUE(file) << sf_strerror(nullptr);
    // A tenth of a second for all channels: 9600 numbers at a rate of 48000 with 2 channels.
    std::vector<float> part(static_cast<size_t>(rate / 10 * channels), level);
    // This call counts frames, not single numbers, hence the rate without the channels. Two
    // seconds are 20 rounds of 4800 frames, and lengths are rounded to a tenth.
    for (int i = 0; i < std::lround(seconds * 10); ++i) sf_writef_float(file, part.data(), rate / 10);
    sf_close(file);
    return path;
  }

  // Waits in real time, because the jobs run on threads of their own and the game's clock does not
  // drive them.
  static void settle(const Sound& sound) {
    while (sound.busy()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }

  // Seconds of the game until the player is done.
  double length(const Sound& sound, const Sound::Player& player) {
    // Without this the clock could run on while the clip is still being read, and the measured
    // time would depend on the speed of the disk. The loop below gives up after 60 seconds of the
    // game, so a clip that never ends gives a wrong length instead of a hanging test. Steps of
    // 1/30 stay well inside the tolerance of 0.1.
    settle(sound);
    double began = clock.seconds();
    while (player.playing() && clock.seconds() < began + 60) clock.advance(1 / 30.);
    return clock.seconds() - began;
  }
};

TEST_F(SoundTest, WithoutADeviceAClipStillLastsItsTime) {
  record("assets/Audio/city.ogg", SF_FORMAT_OGG | SF_FORMAT_VORBIS, 48000, 2, 2);
  record("assets/Audio/war.mp3", SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III, 44100, 2, 1.5);
  record("assets/Audio/Effects/click.wav", SF_FORMAT_WAV | SF_FORMAT_PCM_16, 22050, 1, 0.3);
  record("assets/Audio/long.wav", SF_FORMAT_WAV | SF_FORMAT_PCM_U8, 8000, 1, 12);
  std::string download =
      record("data/trackmp3.bytes", SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III, 44100, 1, 1);

  Sound sound(files, jobs, clock, log, false);
  Sound::Player music(sound);
  EXPECT_FALSE(music.playing());
  // Clips of the game are named without their ending, the download by its whole path. Two of them
  // come a second time, after they have been loaded once.
  for (auto [clip, seconds] : std::vector<std::pair<std::string, double>>{{"Audio/city", 2},
                                                                          {"Audio/war", 1.5},
                                                                          {"Audio/Effects/click", 0.3},
                                                                          {"Audio/long", 12},
                                                                          {download, 1},
                                                                          {"Audio/long", 12},
                                                                          {"Audio/war", 1.5}}) {
    music.play(clip);
    EXPECT_TRUE(music.playing()) << clip;
    EXPECT_NEAR(length(sound, music), seconds, 0.1) << clip;
    EXPECT_EQ(sound.state(clip), Sound::State::ready) << clip;
  }

  music.play("Audio/city");
  clock.advance(1.5);
  // After 3 seconds a clip of 2 would be over. Begun anew it has played 1.5, and 0.5 are left,
  // which the long pause must not use up.
  music.play("Audio/city");  // from its start
  clock.advance(1.5);
  EXPECT_TRUE(music.playing());
  sound.pause(true);
  clock.advance(100);
  EXPECT_TRUE(music.playing());
  sound.pause(false);
  EXPECT_NEAR(length(sound, music), 0.5, 0.1);
  music.play("Audio/city");
  music.stop();
  EXPECT_FALSE(music.playing());
  EXPECT_TRUE(log.lines().empty());
}

TEST_F(SoundTest, AMissingClipIsSilentAndCanComeLater) {
  Sound sound(files, jobs, clock, log, false);
  Sound::Player music(sound);
  std::string track = folder / "data/trackmp3.bytes";
  // This file exists but holds no sound, while the other clip has no file at all. Both must end as
  // missing.
  std::ofstream(track) << "<html>not found</html>";
  for (const std::string& clip : {track, std::string("Audio/none")}) {
    EXPECT_EQ(sound.state(clip), Sound::State::unknown);
    // Asking again must neither change the state nor fill the log: six attempts leave two lines,
    // one for each clip.
    for (int i = 0; i < 3; ++i) {
      music.play(clip);
      sound.load(clip);
      settle(sound);
      EXPECT_FALSE(music.playing());
      EXPECT_EQ(sound.state(clip), Sound::State::missing);
    }
  }
  EXPECT_EQ(log.lines().size(), 2u);

  // A missing clip is not given up for good: with a real recording under the same path, the next
  // load succeeds.
  record("data/trackmp3.bytes", SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III, 44100, 2, 1);
  sound.load(track);
  settle(sound);
  EXPECT_EQ(sound.state(track), Sound::State::ready);
}

// Listens to what two games send to their devices, which write it to files here.
struct SoundThreads : SoundTest {
  // SDL reads this when the sound is opened, so it has to be set before `open` is called.
  SoundThreads() { setenv("SDL_AUDIODRIVER", "disk", 1); }
  ~SoundThreads() override {
    // The environment belongs to the whole process, and later tests must not inherit it.
    for (const char* name : {"SDL_AUDIODRIVER", "SDL_DISKAUDIOFILE"}) unsetenv(name);
  }
  std::unique_ptr<Sound> open(const char* device) {
    // The name is read when the device opens, so setting it anew gives each game a file of its
    // own.
    setenv("SDL_DISKAUDIOFILE", (folder / device).c_str(), 1);
    return std::make_unique<Sound>(files, jobs, clock, log);
  }
  // Whether the device comes to play this level on both sides, after what was heard of it so far.
  bool hears(const std::string& device, float level) {
    std::ifstream file(folder / device, std::ios::binary);
    // One frame is 8 bytes, a float for the left side and one for the right.
    std::array<float, 2> frame{};
    // The device writes while this reads, so it tries again for at least 5 seconds before it says
    // no.
    for (int i = 0; i < 5000; ++i) {
      file.seekg(heard_[device]);
      while (file.read(reinterpret_cast<char*>(frame.data()), sizeof frame)) {
        // The matching frame counts as heard, too. The next call starts behind it, so a level that
        // returns has to be played again to be found.
        heard_[device] += sizeof frame;
        if (std::abs(frame[0] - level) < 0.001f && std::abs(frame[1] - level) < 0.001f) return true;
      }
      // Reading to the end leaves the stream in a failed state, in which the next `seekg` would do
      // nothing.
      file.clear();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return false;
  }

 private:
  std::map<std::string, std::streamoff> heard_;
};

TEST_F(SoundThreads, PlayersAreMixedAndEachGameHasItsOwn) {
  record("assets/low.wav", SF_FORMAT_WAV | SF_FORMAT_PCM_16, 8000, 1, 100, 0.125f);
  record("assets/high.wav", SF_FORMAT_WAV | SF_FORMAT_PCM_16, 8000, 1, 100, 0.5f);
  record("assets/short.wav", SF_FORMAT_WAV | SF_FORMAT_PCM_16, 44100, 2, 0.1, 0.25f);
  auto one = open("one"), two = open("two");
  // Held by pointer, so that it can end in the middle of the test while its game plays on.
  auto music = std::make_unique<Sound::Player>(*one);
  Sound::Player effect(*one), other(*two);

  music->play("low");
  other.play("high");
  EXPECT_TRUE(hears("one", 0.125f));
  EXPECT_TRUE(hears("two", 0.5f));
  effect.play("high");
  // The levels add up: 0.125 of the music and 0.5 of the effect.
  EXPECT_TRUE(hears("one", 0.625f));
  effect.play("short");
  // The player drops its former clip for the new one, which gives 0.125 + 0.25. That lasts a tenth
  // of a second, then the music is alone again.
  EXPECT_TRUE(hears("one", 0.375f));
  EXPECT_TRUE(hears("one", 0.125f));
  music->setVolume(0.5f);
  one->setVolume(0.5f);
  // Both volumes multiply: 0.125 * 0.5 * 0.5.
  EXPECT_TRUE(hears("one", 0.03125f));
  music->mute(true);
  EXPECT_TRUE(hears("one", 0));
  music->mute(false);
  EXPECT_TRUE(hears("one", 0.03125f));
  one->pause(true);
  EXPECT_TRUE(hears("one", 0));
  one->pause(false);
  EXPECT_TRUE(hears("one", 0.03125f));
  music.reset();
  EXPECT_TRUE(hears("one", 0));
  EXPECT_TRUE(hears("two", 0.5f));
}

TEST_F(SoundThreads, ADeviceThatComesLaterIsFound) {
  record("assets/low.wav", SF_FORMAT_WAV | SF_FORMAT_PCM_16, 8000, 1, 100, 0.125f);
  // The folder does not exist yet, so SDL cannot create its file there and the device cannot open.
  auto sound = open("later/device");
  Sound::Player music(*sound);
  music.play("low");
  std::filesystem::create_directories(folder / "later");
  // The clock moves on between the calls, second by second, for the sound to try its device again.
  // The clip was started before there was one and must be heard all the same.
  for (int second = 0; second < 10; ++second) {
    clock.advance(1);
    sound->keepDevice();
  }
  EXPECT_TRUE(hears("later/device", 0.125f));
}

// A sound server that has been halted takes nothing from the game: a pipe that nobody reads.
TEST_F(SoundThreads, EndsAlsoWhileTheServerPlaysNothing) {
  const std::string device = folder / "device";
  ASSERT_EQ(::mkfifo(device.c_str(), 0600), 0);
  // With `O_NONBLOCK` this returns although nobody writes yet, and once a reader is there the game
  // can open its end without waiting.
  int server = ::open(device.c_str(), O_RDONLY | O_NONBLOCK | O_CLOEXEC);
  ::fcntl(server, F_SETPIPE_SZ, 4096);  // less than the game sends at once
  auto sound = open("device");
  // Waits until bytes lie in the pipe, so the sound is ended while it is sending and not before it
  // began.
  for (int sent = 0; sent == 0;) ::ioctl(server, FIONREAD, &sent);

  auto closed = std::async([&] { sound.reset(); });
  EXPECT_EQ(closed.wait_for(std::chrono::seconds(20)), std::future_status::ready);

  // It goes on, and what the game has left behind ends too.
  std::array<char, 4096> played{};
  // An empty pipe gives -1 while a writer still has it open. It gives 0 when the last one has
  // closed it, and that ends the loop.
  while (::read(server, played.data(), played.size()) != 0)
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  ::close(server);
}

TEST_F(SoundThreads, CanEndWhileClipsAreRead) {
  for (int i = 0; i < 20; ++i)
    record("assets/" + std::to_string(i) + ".wav", SF_FORMAT_WAV | SF_FORMAT_PCM_16, 8000, 1, 5);
  // Nothing is expected in so many words: the test passes if each round ends without a crash or a
  // standstill. No round waits for its clips. The players are declared after the sound and so end
  // before it.
  for (int round = 0; round < 5; ++round) {
    auto sound = open("device");
    std::vector<std::unique_ptr<Sound::Player>> players;
    for (int i = 0; i < 20; ++i) {
      players.push_back(std::make_unique<Sound::Player>(*sound));
      players.back()->play(std::to_string(i));
      // Takes away the oldest player, whose clip may still be being read. At the first step that
      // is the one just started.
      if (i % 3 == 0) players.erase(players.begin());
    }
  }
}

}  // namespace
