#include "ui/UIEngine.h"

#include "engine/Cover.h"
#include "engine/Platform.h"
#include "net/RemoteDatabaseX.h"
#include "storage/LngManager.h"
#include "ui/EndScreen.h"
#include "ui/Question.h"
#include "ui/Scenes.h"
#include "ui/ToastMsg.h"

namespace {
constexpr float kLongestWait = 50;
}

UIEngine::UIEngine(Parent parent, DataEngine& engine)
    : Node(parent),
      i(engine),
      scenes(world.make<Scenes>(*this)),
      toastMsg_(strips.make<ToastMsg>()),
      waitUI_(makeHidden<Cover>()),
      endScreen_(makeHidden<EndScreen>(*this)) {}

// --- Panels

Node& UIEngine::panel(PanelKey key) {
  for (Entry& entry : panels_) {
    if (entry.key != key) continue;
    if (!entry.made) entry.made = &entry.make();
    return *entry.made;
  }
  throw std::logic_error("A panel was opened that nobody has added");
}

std::vector<PanelKey> UIEngine::panels() const {
  std::vector<PanelKey> keys;
  for (const Entry& entry : panels_) keys.push_back(entry.key);
  return keys;
}

void UIEngine::showScreen(Node& screen) {
  if (screen_ && screen_ != &screen) screen_->hide();
  screen_ = screen;
  screen.show();
}

void UIEngine::setPopupUI(Node& newPop, std::string building) {
  activeBuildingID = std::move(building);
  if (popup_) popup_->hide();
  popup_ = newPop;
  newPop.toFront();
  newPop.show();
}

void UIEngine::unsetPopupUI() {
  if (popup_) popup_->hide();
  popup_ = {};
  activeBuildingID.clear();
}

// --- Messages

void UIEngine::toast(std::string text, std::string_view colour, double delay) {
  toastMsg_.pushToast({std::move(text), std::string(colour), delay});
}

RoutineOf<bool> UIEngine::confirm(std::string question) {
  struct Asked {
    Ref<Question> question;
    ~Asked() {
      if (question) question->destroy();
    }
  } asked{questions.make<Question>(std::move(question), i.lng.getText("Sure"), i.lng.getText("No"))};
  co_await until([&] { return !asked.question || asked.question->answer.has_value(); });
  co_return asked.question && *asked.question->answer;
}

bool UIEngine::onBack() {
  if (popup_) unsetPopupUI();
  else quitAsked();
  return true;
}

// --- Frames

void UIEngine::onFrame(float dt) {
  Shell& shell = i.shell;
  for (auto& [key, building] : std::exchange(shell.panels, {})) setPopupUI(panel(key), building);
  for (auto& toast : std::exchange(shell.toasts, {})) toastMsg_.pushToast(std::move(toast));
  for (auto& notice : std::exchange(i.r.redNotices, {})) toast(notice, "red");
  if (!i.r.globalStatus()) {
    endScreen_.setMessage(i.r.maintenanceMsg);
    endScreen_.show();
  }
  bool waiting = shell.waiting() && !endScreen_.shown();
  waitUI_.show(waiting);
  float before = std::exchange(waited_, waiting ? waited_ + dt : 0);
  if (before <= kLongestWait && waited_ > kLongestWait) waitedTooLong();
}
