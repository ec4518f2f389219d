// What a player would find wrong with what is on the screen: one line for each fault.
#pragma once

#include "engine/Button.h"
#include "engine/Hand.h"
#include "engine/InputField.h"
#include "engine/Platform.h"
#include "engine/Slider.h"

class Audit {
 public:
  // Looks at a node and all that lies on it. `finger` is the least size of what can be pressed.
  explicit Audit(const Node& node, float finger = look::touch) : hand_(node.platform()), finger_(finger) {
    look(node, node.platform().game().rect());
  }

  const std::string& faults() const { return faults_; }

 private:
  void fault(const Node& node, const std::string& what) {
    faults_ += className(node) + " \"" + node.caption() + "\" " + what + '\n';
  }

  // `seen` is the part of the screen through which the node is seen.
  void look(const Node& node, Box seen) {
    if (!node.shown() || node.pose.scale < 1) return;  // what is shown in small is only a picture
    auto* text = dynamic_cast<const Text*>(&node);
    if (text) words(*text);
    auto* field = dynamic_cast<const InputField*>(&node);
    bool control = field || dynamic_cast<const Button*>(&node) || dynamic_cast<const Slider*>(&node);
    if (control || (text && !text->words().empty())) {
      widget(node, seen, control);
      for (const Node* child : node.children()) onWidget(*child);
      return;
    }
    if (node.clips()) {
      seen = seen.common(node.rect());
      ++scrolls_;
    }
    for (const Node* child : node.children()) look(*child, seen);
    if (node.clips()) --scrolls_;
  }

  void words(const Text& text) {
    if (text.cutOff()) fault(text, "is cut off");
    // 844 x 390 points show 640 units one above the other.
    constexpr float kPhone = 1120, kLetters = 17;
    if (!text.words().empty() && text.platform().stage().w >= kPhone && text.letters() < kLetters - 0.1f)
      fault(text, "is too small to be read");
  }

  void widget(const Node& node, Box seen, bool control) {
    Box all = node.rect(), part = all.common(seen);
    if (all.empty()) fault(node, "is empty");
    if (control && std::min(all.w, all.h) < finger_ - 0.5f) fault(node, "is too small for a finger");
    if (part.empty()) return;
    if (!scrolls_ && part.grown(1).common(all) != all) fault(node, "reaches beyond its place");
    for (auto& [other, where] : widgets_)
      if (!where.grown(-1).common(part.grown(-1)).empty())
        fault(node, "lies over " + className(*other) + " \"" + other->caption() + '"');
    if (control && node.interactable())
      if (auto why = hand_.whyNot(node); why.starts_with("covered")) fault(node, "is " + why);
    widgets_.emplace_back(&node, part);
  }

  // What lies on a widget belongs to it, but has to be readable.
  void onWidget(const Node& node) {
    auto* text = dynamic_cast<const Text*>(&node);
    if (node.shown() && text) words(*text);
    for (const Node* child : node.children()) onWidget(*child);
  }

  Hand hand_;
  float finger_;
  std::vector<std::pair<const Node*, Box>> widgets_;
  std::string faults_;
  int scrolls_ = 0;
};
