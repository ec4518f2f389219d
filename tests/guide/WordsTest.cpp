// What the guide says can be read in every language.
#include "game/Game.h"
#include "guide/HelpPages.h"
#include "guide/Lessons.h"
#include "storage/Languages.h"
#include "tests/shared/Audit.h"
#include "tests/shared/TestPlatform.h"
#include "ui/Hint.h"
#include "ui/Screen.h"

namespace {

// Puts the words of the guide on the screen in each language and lets Audit look for faults. Every
// language gets a fresh Game on a folder of its own; one Hint takes the words of the steps in
// turn, then the tabs of the HelpPages are gone through. The log is read last, once every text has
// been asked for.
class HelpStage : public Screen {
 public:
  explicit HelpStage(UIEngine& u) : Screen(u) {}
  HelpPages help{make<Node>(Box{46, 180, 868, 390})};  // as in the settings
};

TEST(GuideWords, AreNeverCutOff) {
  for (const Language& language : kLanguages) {
    SCOPED_TRACE(language.code);
    TestFolder device;
    StartOptions options{.lng = std::string(language.code), .kit = true};
    GamePlatform platform(testOptions(device.path));
    platform.play<Game>(std::cref(options));
    Hand hand(platform);
    auto& u = hand.find<UIEngine>();
    u.add<HelpStage>();
    u.showScreen<HelpStage>();

    auto& hint = u.guidance.make<Hint>();
    hint.show();
    for (const Lesson& lesson : allLessons())
      for (const auto* steps : {&lesson.steps, &lesson.after})
        for (const Step& step : *steps) {
          if (step.words.empty()) continue;
          std::string said = u.i.lng.getText(step.words);
          // Both texts together are the longest that this step can say.
          if (!step.onFirstDay.empty()) said += '\n' + u.i.lng.getText(step.onFirstDay);
          hint.set(said, step.answer.empty() ? Words() : Words::key(step.answer), {});
          hint.standBeside({430, 300, 100, 60});
          hand.advance(0.2);
          EXPECT_EQ(Audit(hint).faults(), "") << step.index;
        }
    hint.hide();

    auto& help = hand.find<HelpPages>();
    auto& tabs = hand.find<TabView>();
    // Without this number, a help without pages would pass the loop below unnoticed.
    EXPECT_EQ(tabs.pages().size(), 8u);
    for (size_t page : tabs.pages()) {
      tabs.choose(page);
      hand.advance(0.1);
      EXPECT_EQ(Audit(help).faults(), "") << page;
    }
    // A key without a text leaves a line with one of these beginnings in the log.
    for (const auto& line : platform.log.lines())
      EXPECT_FALSE(line.text.starts_with("No text") || line.text.starts_with("多国 key 不存在")) << line.text;
  }
}

}  // namespace
