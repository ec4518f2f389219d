// What leads a new player on: the lesson that he is in, and what of it he has behind him.
#pragma once

#include "core/Feature.h"
#include "core/Interval.h"
#include "guide/Lessons.h"

class GuideRules : public Feature {
 public:
  explicit GuideRules(DataEngine& i);

  void addPanels(UIEngine& u) override;
  void start() override;
  void frame(double dt) override;

  // --- Lessons, one at a time
  const Lesson* lesson() const { return lesson_; }  // none: nothing is shown
  void begin(std::string_view name);
  void hide() { lesson_ = nullptr; }  // until the guide line brings it back
  // The guide line was pressed, for one of the first tasks, or for none. False: there is no lesson for that.
  bool lead(std::string_view task);
  bool isFirstDay() const;  // of the player; the first steps are taught only then

  // The pages are open, and the game waits for the last of them.
  bool hasPages() const;
  void finishTutorial();

  // --- Steps
  struct Shown {
    const Lesson* lesson = nullptr;
    const Step* step = nullptr;
    Need need = {};  // what there is to wait for
  };
  Shown now(const Moment& moment);
  void tellShown(const Step& step);
  void answered(const Step& step);  // its button was pressed
  void pressed(const Step& step);   // its place was
  bool isFinished(std::string_view step) const;

 private:
  bool isKingThere() const;
  void beginOnce(std::string_view lesson, std::string_view step);  // until that step is finished
  void tellPage(int page);
  bool setFinished(std::string_view step);  // false: it was
  void finish(std::string_view step);       // because he has done it
  void finishUpTo(const Step& step);
  void checkAims();
  void endFirstDay();

  const Lesson* lesson_ = nullptr;
  std::set<std::string_view> read_;  // pages: who is interrupted begins anew
  int page_ = 1;                     // the last one that has come
  Interval check_{0.25};
};
