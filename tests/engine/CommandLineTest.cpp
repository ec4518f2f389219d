/*
 * Feeds lists of words to a CommandLine bound to the fixture's fields, then checks the fields, the
 * printed text and the result: nullopt to go on, 0 after help, 2 after a mistake. The fields'
 * initial values are the defaults, so an option that isn't given must leave its field as it was.
 */
#include "engine/CommandLine.h"

#include <gtest/gtest.h>

namespace {

struct CommandLineTest : testing::Test {
  std::filesystem::path data = "/home/data";
  std::string language, road;
  int64_t port = 4000;
  int frames = 30;
  double speed = 1.5;
  bool sound = true, log = false;
  std::optional<std::string> kit;
  std::ostringstream out, errors;

  // The line is new on each call, but the fields and streams stay, so a second read in one test
  // starts from what the first one left.
  std::optional<int> read(std::vector<const char*> words) {
    CommandLine line("palisade", "Rule a city.");
    line.add("data", data, "DIR", "the player's files");
    line.add("language", language, "CODE", "instead of the device's");
    line.add("do", road, "STEPS", "plays these steps");
    line.add("port", port, "N", "of the server");
    line.add("frames", frames, "N", "a second");
    line.add("speed", speed, "X", "of the clock");
    line.add("sound", sound, "music and effects");
    line.add("log", log, "more lines");
    line.add("kit", kit, "[CODE]", "its pieces");
    // As in argv, the program's own name comes first and is no option.
    words.insert(words.begin(), "palisade");
    return line.read(static_cast<int>(words.size()), words.data(), out, errors);
  }
};

TEST_F(CommandLineTest, SetsWhatIsGivenAndKeepsTheRest) {
  // A value is the next word or follows the first =. So -5 is a value despite its dash, and "x=1"
  // keeps its own sign.
  EXPECT_EQ(read({"--data", "a b", "--do=press Set; x=1", "--port", "-5", "--speed", "0.25", "--no-sound",
                  "--log"}),
            std::nullopt);
  EXPECT_EQ(data, "a b");
  EXPECT_EQ(road, "press Set; x=1");
  EXPECT_EQ(port, -5);
  EXPECT_EQ(speed, 0.25);
  EXPECT_FALSE(sound);
  EXPECT_TRUE(log);
  EXPECT_EQ(frames, 30);
  EXPECT_EQ(language, "");
  EXPECT_EQ(out.str() + errors.str(), "");
}

TEST_F(CommandLineTest, NamesWhatIsWrong) {
  // 5000000000 is too large for the int behind frames. A mistake wins over --help: the second case
  // returns 2 and prints nothing to out.
  for (auto [words, named] : std::vector<std::pair<std::vector<const char*>, std::string>>{
           {{"--colour"}, "--colour"},
           {{"--colour", "--help"}, "--colour"},
           {{"--no-data"}, "--no-data"},
           {{"file"}, "file"},
           {{"--port"}, "--port"},
           {{"--port", "12x"}, "12x"},
           {{"--frames", "5000000000"}, "5000000000"},
           {{"--speed", "nan"}, "nan"},
           {{"--frames", ""}, "--frames"},
           {{"--sound=1"}, "--sound"},
           {{"--data="}, "--data"},
       }) {
    errors.str("");
    EXPECT_EQ(read(words), 2) << named;
    EXPECT_NE(errors.str().find(named), std::string::npos) << errors.str();
  }
  EXPECT_EQ(out.str(), "");
}

TEST_F(CommandLineTest, ListsEveryOptionWithItsDefault) {
  // Help must show the default of 30, not the 60 given just before it. An empty default, like that
  // of language, isn't shown.
  EXPECT_EQ(read({"--frames", "60", "--help"}), 0);
  EXPECT_EQ(out.str(),
            "Rule a city.\n\n"
            "  --data DIR       the player's files (/home/data)\n"
            "  --language CODE  instead of the device's\n"
            "  --do STEPS       plays these steps\n"
            "  --port N         of the server (4000)\n"
            "  --frames N       a second (30)\n"
            "  --speed X        of the clock (1.5)\n"
            "  --[no-]sound     music and effects (on)\n"
            "  --[no-]log       more lines (off)\n"
            "  --kit [CODE]     its pieces\n");
}

TEST_F(CommandLineTest, AnOptionalValueMayBeLeftOut) {
  EXPECT_EQ(read({}), std::nullopt);
  EXPECT_EQ(kit, std::nullopt);
  // The next word is an option and no value, so kit becomes empty. That differs from nullopt,
  // which means that --kit wasn't given.
  EXPECT_EQ(read({"--kit", "--log"}), std::nullopt);
  EXPECT_EQ(kit, "");
  EXPECT_TRUE(log);
  EXPECT_EQ(read({"--kit", "DE"}), std::nullopt);
  EXPECT_EQ(kit, "DE");
  EXPECT_EQ(read({"--kit"}), std::nullopt);
  EXPECT_EQ(kit, "");
}

}  // namespace
