#include "ui/UIEngine.h"

#include "core/Refusal.h"
#include "core/Sync.h"
#include "engine/Cover.h"
#include "engine/Look.h"
#include "engine/Platform.h"
#include "net/RemoteDatabaseX.h"
#include "ui/CtlAudio.h"
#include "ui/CtlGemUsageUI.h"
#include "ui/CtlGrandRedirect.h"
#include "ui/CtlMaintenanceUI.h"
#include "ui/CtlRewardUI.h"
#include "ui/CtlWaitUI.h"
#include "ui/Question.h"
#include "ui/RTSLayers.h"
#include "ui/TabView.h"
#include "ui/Ticker.h"
#include "ui/ToastMsg.h"
#include "ui/ToastMsgFast.h"
#include "ui/Usable.h"

namespace {

constexpr float kLongestWait = 50;
// Between the counters and the panels, left of the running battle. There it would hide the shield of the main screen,
// so where no panel is open it stands below that.
constexpr Place kTicker = Room(Place::inside({255, 52, 290, 0})).top(28);
constexpr float kBelowShield = 44;

int longWaits(float seconds) { return std::max(0, static_cast<int>(std::ceil(seconds / kLongestWait)) - 1); }

// All that is made in it from now on is laid out wider.
Node& wide(Node& layer) {
  layer.widens = true;
  return layer;
}

// Darkens what lies behind a popup, and keeps it from being pressed.
class Veil : public Cover {
 public:
  explicit Veil(Parent parent) : Cover(parent, look::veil) {}
  bool onBack() override {  // closes the popup, and nothing that it covers
    above<UIEngine>().unsetPopupUI();
    return true;
  }
};

}  // namespace

UIEngine::UIEngine(Parent parent, DataEngine& engine)
    : Node(parent),
      i(engine),
      rts(make<RTSLayers>(*this)),
      ctlAudio(make<CtlAudio>()),
      veil_(wide(popups).makeHidden<Veil>()),
      tickers_(wide(strips.make<Node>(Place::inside()))),
      bcToaster_(tickers_.make<Ticker>(kTicker, Ticker::Rules{.oncePerLabel = true})),
      helpToaster_(
          tickers_.make<Ticker>(kTicker, Ticker::Rules{.canBeSwitchedOff = true, .first = &bcToaster_})),
      rewardUI_(wide(questions).makeHidden<CtlRewardUI>()),
      toastMsg_(strips.make<ToastMsg>()),
      toastMsgFast_(strips.make<ToastMsgFast>(Room(Place::inside({0, 200, 0, 0})).top({500, 330}))),
      waitUI_(makeHidden<CtlWaitUI>()),
      maintenanceUI_(makeHidden<CtlMaintenanceUI>()),
      grandRedirectUI_(makeHidden<CtlGrandRedirect>()) {
  for (Node* layer : {&screens, &counters}) wide(*layer);
  make<CtlGemUsageUI>();
  for (Node* last : std::initializer_list<Node*>{&strips, &maintenanceUI_, &grandRedirectUI_})
    last->toFront();  // messages can be read while the game waits
  platform().getText = [this](std::string_view key) { return i.lng.getText(key); };
  platform().readsFromRight = [this] { return i.lng.language().fromRight; };
}

UIEngine::~UIEngine() {
  platform().getText = nullptr;
  platform().readsFromRight = nullptr;
}

// --- Panels

UIEngine::Entry& UIEngine::entry(PanelKey key) {
  auto found = std::ranges::find(panels_, key, &Entry::key);
  if (found == panels_.end()) throw std::logic_error("A panel was opened that nobody has added");
  return *found;
}

Node& UIEngine::panel(PanelKey key) {
  Entry& known = entry(key);
  if (!known.made) known.made = &known.make();
  return *known.made;
}

bool UIEngine::has(PanelKey key) const {
  return std::ranges::find(panels_, key, &Entry::key) != panels_.end();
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

void UIEngine::chooseTab(Node& panel, std::string_view tab) {
  for (Node* child : panel.children()) {
    auto* tabs = dynamic_cast<TabView*>(child);
    if (tabs && tabs->has(tab)) return tabs->choose(tab);
  }
  throw std::logic_error("The panel has no tab " + std::string(tab));
}

void UIEngine::open(PanelKey key, const About& about) {
  Node& opened = panel(key);
  const Taker& take = entry(key).take;
  if (take) take(opened, about);
  setPopupUI(opened, take ? "" : about.as<std::string>());
}

void UIEngine::openOver(PanelKey key, const About& about) {
  std::vector<Below> below = below_;
  Node* before = popup_.get();
  if (before && before != &panel(key)) below.push_back({popup_, activeBuildingID});
  open(key, about);
  below_ = std::move(below);
}

void UIEngine::setPopupUI(Node& newPop, std::string building) {
  below_ = {};
  activeBuildingID = std::move(building);
  if (popup_) popup_->hide();
  popup_ = newPop;
  helpToaster_.emptyToast();
  veil_.show();
  newPop.toFront();
  newPop.show();
}

void UIEngine::unsetPopupUI() {
  while (!below_.empty()) {
    std::vector<Below> below = std::move(below_);
    Below last = std::move(below.back());
    below.pop_back();
    if (last.popup) setPopupUI(*last.popup, std::move(last.building));
    below_ = std::move(below);
    if (!last.popup) continue;
    platform().pointer.isKnown(*last.popup);
    return;
  }
  if (popup_) {
    popup_->hide();
    helpToaster_.emptyToast();
  }
  popup_ = {};
  veil_.hide();
  activeBuildingID.clear();
}

// --- Messages

void UIEngine::toast(std::string text, std::string_view colour, double delay) {
  toastMsg_.pushToast({.text = std::move(text), .colour = std::string(colour), .delay = delay});
}

bool UIEngine::refused(const Refusal& why) {
  toast(whyText(i, why), "red");
  return static_cast<bool>(why);
}

RoutineOf<bool> UIEngine::confirm(std::string question) {
  Asking asking{.question = std::move(question)};
  co_return co_await confirm(std::move(asking));
}

RoutineOf<bool> UIEngine::confirm(Asking asking) {
  struct Asked {
    Ref<Question> question;
    ~Asked() {
      if (question) question->destroy();
    }
  } asked{questions.make<Question>(std::move(asking.question), std::move(asking.yes), std::move(asking.no),
                                   asking.price)};
  co_await until([&] {
    return !asked.question || asked.question->answer.has_value() || (asking.holds && !asking.holds());
  });
  bool isYes = asked.question && asked.question->answer.value_or(false);
  co_return isYes;
}

void UIEngine::popInfo(std::string text) {
  start([this, text]() -> Routine {
    Asking asking{.question = text, .no = {}};
    co_await confirm(std::move(asking));
  });
}

bool UIEngine::isBroadcasting() const { return bcToaster_.isToasting(); }

bool UIEngine::isRewarding() const { return rewardUI_.shown(); }

bool UIEngine::onBack() {
  quitAsked();
  return true;
}

// --- Frames

void UIEngine::takeWishes() {
  Shell& shell = i.shell;
  for (auto& [key, about] : std::exchange(shell.panels, {})) open(key, about);
  for (auto& toast : std::exchange(shell.toasts, {})) toastMsg_.pushToast(std::move(toast));
  for (auto& text : std::exchange(shell.fastToasts, {})) toastMsgFast_.toast(std::move(text));
  if (!shell.rewards.empty()) helpToaster_.emptyToast();  // it would lie over them
  for (auto& rewards : std::exchange(shell.rewards, {})) rewardUI_.add(std::move(rewards));
  for (auto& [text, label, times] : std::exchange(shell.broadcasts, {})) bcToaster_.toast(text, label, times);
  for (auto& [text, label, times] : std::exchange(shell.helps, {})) helpToaster_.toast(text, label, times);
  for (auto& notice : std::exchange(i.r.redNotices, {})) toast(notice, "red");
}

void UIEngine::onFrame(float dt) {
  takeWishes();
  tickers_.place(Place::inside({0, activePopupUI() ? 0 : kBelowShield, 0, 0}));
  if (!i.sync.grandRedirectID().empty()) grandRedirectUI_.show();
  if (!i.r.globalStatus() && !grandRedirectUI_.on()) maintenanceUI_.show();
  bool waiting = i.shell.waiting() && !grandRedirectUI_.on() && !maintenanceUI_.on();
  waitUI_.show(waiting);
  float before = std::exchange(waited_, waiting ? waited_ + dt : 0);
  if (int times = longWaits(waited_); times > longWaits(before)) waitedTooLong(times);
}
