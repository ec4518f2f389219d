// Every piece of the kit in all its states, on one sheet: `./play --kit`. Who adds a piece shows it here.
#pragma once

#include "engine/ScrollView.h"
#include "ui/Screen.h"

class KitSheet : public Screen {
 public:
  explicit KitSheet(UIEngine& u);

  // The whole sheet as one picture, however long it is.
  bool savePng(const std::filesystem::path& file);

 protected:
  void draw(Canvas& canvas) override;

 private:
  static constexpr float kWidth = 424;  // inside a sheet
  // A sheet of paper for one piece, `height` high inside, in the shorter of the two columns.
  Node& add(const char* title, float height, bool dark = false);
  // The whole screen in small: for what fills it.
  Node& screen(Node& on, int column, int row);

  void showTexts();
  void showButtons();
  void showUsable();
  void showFields();
  void showTabs();
  void showLists();
  void showBars();
  void showPlayers();
  void showRanks();
  void showCosts();
  void showUnits();  // KitUnits.cpp
  void showCards();  // KitCards.cpp
  void showGoods();  // KitGoods.cpp
  void showPickers();
  void showSheets();
  void showTimes();
  void showNumbers();
  void showBadges();
  void showLocks();
  void showScreens();
  void showMessages();
  Routine askForGems();
  void showAnimations();  // KitAnimations.cpp
  void showMoving();
  void showSound();
  void showEffects();
  void showGround();
  void showGuide();

  ScrollView page_{this,
                   Place::inside({0, 0, -8, 0}).middle({Canvas::least.w + 8, 0})};  // its bar lies outside
  Node& board_ = page_.content.make<Node>();
  std::array<float, 2> columns_{};  // how far they are filled
};
