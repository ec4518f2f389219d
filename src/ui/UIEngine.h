// The screen: its layers, the panels of the game by their class, the one open popup, messages and covers.
//
//   u.add<CtlShopUI>();          // once; the panel is made when it is first used
//   u.open<CtlShopUI>();         // from anywhere: the line `class CtlShopUI;` is enough
//   u.open<CtlWWDeployUI>(ucid); // for something: its `void about(const std::string& ucid)` takes it
//   u.panel<CtlShopUI>().tab();  // typed, for code that includes its header
#pragma once

#include "core/DataEngine.h"
#include "core/Notice.h"
#include "engine/Node.h"
#include "engine/Words.h"

class CtlAudio;
class CtlGrandRedirect;
class CtlMaintenanceUI;
class CtlRewardUI;
class CtlWaitUI;
class Landmark;
class RTSLayers;
class Ticker;
class ToastMsg;
class ToastMsgFast;
struct Refusal;

class UIEngine : public Node {
 public:
  UIEngine(Parent parent, DataEngine& i);
  ~UIEngine() override;

  DataEngine& i;
  std::vector<Landmark*> landmarks;  // where a player can be led

  // --- Layers, from below.
  Node world{this};
  RTSLayers& rts;  // the real-time map
  Node screens{this}, cards{this}, popups{this};
  Node counters{this};  // what the player owns is seen, and can be pressed, beside an open popup too
  Node questions{this}, guidance{this}, strips{this};

  // --- Panels
  template <class P>
  void add() {
    panels_.push_back({panelKey<P>(), [this]() -> Node& { return make<P>(*this); }, takerOf<P>()});
  }
  template <class P>
  P& panel() {
    return static_cast<P&>(panel(panelKey<P>()));
  }
  Node& panel(PanelKey key);
  bool has(PanelKey key) const;          // whether it was added
  std::vector<PanelKey> panels() const;  // in the order they were added

  // Shows one of the full screens (start, main) in place of the other.
  template <class S>
  void showScreen() {
    showScreen(panel(panelKey<S>()));
  }
  void showScreen(Node& screen);

  // --- The popup. At most one is open; a city tap opens nothing meanwhile.
  template <class P>
  void open(const About& about = {}) {
    open(panelKey<P>(), about);
  }
  // With the tab chosen that has this text key.
  template <class P>
  void openAt(std::string_view tab, const About& about = {}) {
    chooseTab(panel(panelKey<P>()), tab);
    open<P>(about);
  }
  // Over the open one, to which it leads back when it is closed.
  template <class P>
  void openOver(const About& about = {}) {
    openOver(panelKey<P>(), about);
  }
  void openOver(PanelKey key, const About& about = {});
  // A panel that takes nothing by itself serves the building with this id.
  void open(PanelKey key, const About& about = {});
  void setPopupUI(Node& newPop, std::string building = {});
  void unsetPopupUI();
  Node* activePopupUI() const { return popup_.get(); }
  std::string activeBuildingID;  // the building that popup or buttons serve

  // --- Messages
  void toast(std::string text, std::string_view colour = "normal", double delay = 0);
  // Tells why something is refused, unless what is seen tells it. True: it is.
  bool refused(const Refusal& why);
  // A question, to be awaited. It lies over an open popup, and the back key is "No".
  //
  //   bool sure = co_await u.confirm(text("LeaveBrotherhood"));
  //   if (!sure) co_return;
  struct Asking {
    Words question;
    Words yes = "Sure"_t, no = "No"_t;      // no `no`: there is only one answer
    Lot price = {};                         // what a yes costs; who has less can't give it
    std::function<bool()> holds = nullptr;  // false: its reason is gone, and the answer is no
  };
  RoutineOf<bool> confirm(std::string question);
  RoutineOf<bool> confirm(Asking asking);
  void popInfo(std::string text);  // to be read and confirmed
  bool isBroadcasting() const;     // a message to everybody passes over the screen
  bool isRewarding() const;        // he sees what he has just won

  CtlAudio& ctlAudio;

  bool onBack() override;

  // --- What the composition does about it.
  Notice<> quitAsked;         // by the button, or the back key with nothing open
  Notice<> restartWanted;     // to log out, or to choose another account
  Notice<> exitWanted;        // from the last screen
  Notice<int> waitedTooLong;  // for each 50 seconds of one wait, with their number

 protected:
  void onFrame(float dt) override;

 private:
  using Taker = std::function<void(Node& panel, const About& about)>;
  struct Entry {
    PanelKey key;
    std::function<Node&()> make;
    Taker take;  // what it is opened for
    Node* made = nullptr;
  };
  template <class P>
  static Taker takerOf() {
    if constexpr (requires { &P::about; }) {
      return [](Node& panel, const About& about) { hand(about, static_cast<P&>(panel), &P::about); };
    } else {
      return nullptr;
    }
  }
  template <class P, class Owner, class Thing>
  static void hand(const About& about, P& panel, void (Owner::*take)(Thing)) {
    (panel.*take)(about.as<std::remove_cvref_t<Thing>>());
  }
  Entry& entry(PanelKey key);
  static void chooseTab(Node& panel, std::string_view tab);
  void takeWishes();  // of the rules

  std::vector<Entry> panels_;
  Ref<Node> screen_, popup_;
  struct Below {
    Ref<Node> popup;
    std::string building;
  };
  std::vector<Below> below_;  // what the popup was opened over, the last one above the others
  float waited_ = 0;

  Node& veil_;  // behind the popup
  Node& tickers_;
  Ticker &bcToaster_, &helpToaster_;
  CtlRewardUI& rewardUI_;
  ToastMsg& toastMsg_;
  ToastMsgFast& toastMsgFast_;
  CtlWaitUI& waitUI_;
  CtlMaintenanceUI& maintenanceUI_;
  CtlGrandRedirect& grandRedirectUI_;
};
