/*
 * Finds nodes in the shown tree by words and turns presses, drags and typing into input events.
 * `seek` picks the best match by rank, `whyNot` works out whether the pointer would reach a node's
 * centre, and `hold` and the drag of a node ask it before they send anything. Events go through
 * `send`, which adds one frame by `advance`, so when a call returns, its event was handled and the
 * platform was idle again. The constructor holds the clock unless that was done before.
 */
#include "engine/Hand.h"

#include "engine/InputField.h"
#include "engine/Platform.h"
#include "engine/ScrollView.h"
#include "engine/Text.h"

namespace {

constexpr auto kPatience = std::chrono::seconds(60);  // real time, for what runs outside the game's clock

// Parents come before their children and earlier siblings before later ones, an order on which
// `seek` relies. A hidden node cuts off all that is below it.
void each(Node& node, const std::function<void(Node&)>& look) {
  if (!node.shown()) return;
  look(node);
  for (Node* child : node.children()) each(*child, look);
}

// What only holds others together is no line of its own.
bool structural(const Node& node) {
  if (node.caption().empty() && typeid(node) == typeid(Text)) return true;
  const auto& type = typeid(node);
  return type == typeid(Node) || type == typeid(Stack) || type == typeid(Grid) ||
         type == typeid(ScrollView) || className(node).starts_with("RowList<");
}

void describe(const Node& node, int depth, std::string& out) {
  if (!node.shown()) return;
  std::string words = node.caption();
  if (!structural(node)) {
    // The depth grows only when a line is written, so children of a structural node are indented
    // as if it were not there.
    out.append(static_cast<size_t>(2 * depth++), ' ');
    out += className(node);
    if (!words.empty()) out += " \"" + words + '"';
    if (!node.interactable()) out += " (off)";
    out += '\n';
  }
  // A child that reads the same as its parent is left out with all below it, so a label isn't
  // listed again under the widget that takes its caption from it.
  for (const Node* child : node.children())
    if (words.empty() || child->caption() != words) describe(*child, depth, out);
}

// The last part of "A/B/words", and the class names before it.
std::pair<std::vector<std::string>, std::string> parts(std::string_view words) {
  std::vector<std::string> panels;
  // "Shop/Row/Buy" gives the panels "Shop" and "Row", and "Buy" is what remains. Without a slash
  // there are no panels.
  for (size_t slash; (slash = words.find('/')) != std::string_view::npos; words.remove_prefix(slash + 1))
    panels.emplace_back(words.substr(0, slash));
  return {panels, std::string(words)};
}

}  // namespace

Hand::Hand(Platform& platform) : platform_(platform) {
  if (!platform.clock.held()) platform.clock.hold(platform.clock.utc());
}

// --- Looking

void Hand::eachShown(const std::function<void(Node&)>& look) const { each(platform_.game(), look); }

bool Hand::reads(const Node& node, std::string_view words) {
  auto [panels, last] = parts(words);
  auto* field = dynamic_cast<const InputField*>(&node);
  auto says = [&](std::string_view what) {
    return node.caption() == what || className(node) == what || (field && field->hint() == what);
  };
  // The whole text is tried first, so that a caption with a slash of its own can still be found.
  if (says(words)) return true;
  if (panels.empty() || !says(last)) return false;
  const Node* above = &node;
  // From the innermost panel outwards. Each step climbs at least one parent, so two panels never
  // match the same node, and levels between them may be skipped: "Shop/Buy" also finds a "Buy"
  // that lies several nodes below "Shop".
  for (auto panel = panels.rbegin(); panel != panels.rend(); ++panel) {
    do above = above->parent();
    while (above && className(*above) != *panel && above->caption() != *panel);
    if (!above) return false;
  }
  return true;
}

// What takes a press comes before mere words, what can be pressed now before what can't, and what is grey last of that.
Node* Hand::seek(std::string_view words) const {
  Node* found = nullptr;
  int best = -1;
  eachShown([&](Node& node) {
    if (!reads(node, words)) return;
    // A solid node gets 5 if it can be pressed, 4 if it is also grey, and 3 if something prevents
    // the press. One that isn't solid gets 2, 1 or 0 in the same way.
    int rank = 3 * node.solid() + (whyNot(node).empty() ? 2 - node.grey : 0);
    // Equal ranks replace the earlier find, so the later node in the tree wins, which is the one
    // further on top.
    if (rank < best) return;
    best = rank;
    found = &node;
  });
  return found;
}

std::string Hand::screen() const {
  std::string out;
  describe(platform_.game(), 0, out);
  return out;
}

std::string Hand::whyNot(const Node& node) const {
  if (!node.shown()) {
    // Climbs to the nearest node that is itself switched off, to tell whether the node or
    // something around it is the cause.
    const Node* off = &node;
    while (off->on() && off->parent()) off = off->parent();
    return off == &node ? "hidden" : "hidden with " + className(*off);
  }
  if (!node.interactable()) return "not interactable";
  Point at = pointOf(node);
  // Must come before the question of what lies under the point: `hold` knows by this very answer
  // that scrolling can help.
  for (const Node* above = node.parent(); above; above = above->parent())
    if (above->clips() && !above->hit(at)) return "scrolled out of view";
  if (!platform_.game().hit(at)) return "outside the screen";
  const Node* top = platform_.pointer.under(at);
  // The press lands on the node itself or on something inside it.
  for (const Node* here = top; here; here = here->parent())
    if (here == &node) return "";
  for (const Node* here = &node; here; here = here->parent())
    if (here == top) return "";  // not solid itself: the press goes to what is around it
  return top ? "covered by " + className(*top) + (top->caption().empty() ? "" : " \"" + top->caption() + '"')
             : "nothing there takes a press";
}

Point Hand::pointOf(const Node& node) const { return node.rect().centre(); }

// --- Doing

void Hand::press(std::string_view words) {
  Node* node = seek(words);
  if (!node) throw std::runtime_error("Can't press " + std::string(words) + ": not shown");
  press(*node);
}

void Hand::bringIntoView(const Node& node) {
  for (Node* above = node.parent(); above; above = above->parent())
    if (auto* view = dynamic_cast<ScrollView*>(above)) view->reveal(node);
}

void Hand::hold(Node& node, float seconds) {
  // Scrolling may not be enough, so the question is asked anew below, and whatever still prevents
  // the press is thrown.
  if (whyNot(node) == "scrolled out of view") bringIntoView(node);
  if (auto why = whyNot(node); !why.empty())
    throw std::runtime_error("Can't press " + className(node) + " \"" + node.caption() + "\": " + why);
  // Kept for the release, because the press or the time after it may move the node or remove it;
  // the node isn't used again from here on.
  Point at = pointOf(node);
  touch(at);
  if (seconds > 0) advance(seconds);
  send({.kind = InputEvent::release, .at = at});
}

void Hand::touch(Point at) {
  // Waits at most one second of game time. The result isn't looked at: after that the press is
  // sent anyway.
  waitUntil([&] { return !platform_.pointer.justChanged(at); }, 1);
  send({.kind = InputEvent::press, .at = at});
}

void Hand::drag(Node& node, Point by) {
  if (auto why = whyNot(node); !why.empty())
    throw std::runtime_error("Can't drag " + className(node) + " \"" + node.caption() + "\": " + why);
  Point from = pointOf(node);
  drag(from, from + by);
}

void Hand::drag(Point from, Point to) {
  constexpr int kSteps = 6;
  touch(from);
  // Each move has a frame of its own. A drag by 60 to the right is seen at 10, 20, 30, 40, 50 and
  // 60, and is released there.
  for (int i = 1; i <= kSteps; ++i)
    send({.kind = InputEvent::move, .at = from + (to - from) * (static_cast<float>(i) / kSteps)});
  send({.kind = InputEvent::release, .at = to});
}

void Hand::wheel(Node& node, float steps) {
  send({.kind = InputEvent::wheel, .at = pointOf(node), .amount = {0, steps}});
}

void Hand::type(std::string_view text) {
  if (!platform_.pointer.editing()) throw std::runtime_error("Can't type: no field was pressed");
  send({.kind = InputEvent::text, .letters = std::string(text)});
}

void Hand::key(Key key, bool shift) {
  send({.kind = InputEvent::keyDown, .key = key, .shift = shift});
  send({.kind = InputEvent::keyUp, .key = key, .shift = shift});
}

void Hand::send(const InputEvent& event) {
  platform_.input(event);
  advance(Platform::step);
}

// --- Time

void Hand::settle() {
  auto end = std::chrono::steady_clock::now() + kPatience;
  auto pause = std::chrono::microseconds(100);  // longer and longer: others work on what is waited for
  while (!platform_.idle()) {
    // A frame of no length lets finished work be taken up without moving the game's time. It goes
    // to the platform directly, so `onFrame` doesn't hear of it.
    platform_.frame(0);
    if (std::chrono::steady_clock::now() > end)
      throw std::runtime_error("Something still runs after a minute");
    std::this_thread::sleep_for(pause);
    pause = std::min(pause * 2, std::chrono::microseconds(3000));
  }
}

void Hand::advance(double seconds) {
  // Rounded to whole frames: half a second is 15 of them, and less than half a frame is none,
  // which still settles once. Settling before each frame keeps slow jobs from using up game time.
  for (auto frames = std::lround(seconds / Platform::step); frames > 0; --frames) {
    settle();
    frame(Platform::step);
  }
  settle();
}

void Hand::pass(double seconds) {
  // No settling here, so time can run out for something that is still being waited for.
  for (auto frames = std::lround(seconds / Platform::step); frames > 0; --frames) frame(Platform::step);
}

void Hand::frame(double dt) {
  if (onFrame) onFrame(dt);
  platform_.frame(dt);
}

bool Hand::waitUntil(const std::function<bool()>& condition, double seconds) {
  // The condition is asked before any time passes and again after each frame, so with 0 seconds it
  // is asked exactly once.
  for (double waited = 0; !condition(); waited += Platform::step) {
    if (waited >= seconds) return false;
    advance(Platform::step);
  }
  return true;
}

bool Hand::waitFor(std::string_view words, double seconds) {
  return waitUntil([&] { return sees(words); }, seconds);
}
