// What a player would find wrong with what is on the screen: one line for each fault.
#pragma once

#include "engine/Button.h"
#include "engine/InputField.h"
#include "engine/Platform.h"
#include "engine/Slider.h"

class Audit {
 public:
  explicit Audit(Platform& platform) : platform_(platform) { look(platform.game(), platform.game().rect()); }

  const std::string& faults() const { return faults_; }

 private:
  static std::string name(const Node& node) { return className(node) + " \"" + node.caption() + '"'; }

  // `seen` is the part of the screen through which the node is seen.
  void look(const Node& node, Box seen) {
    if (!node.shown()) return;
    auto* text = dynamic_cast<const Text*>(&node);
    if (text && text->cutOff()) faults_ += name(node) + " is cut off\n";
    bool widget = (text && !text->words().empty()) || dynamic_cast<const Button*>(&node) ||
                  dynamic_cast<const InputField*>(&node) || dynamic_cast<const Slider*>(&node);
    if (widget) {
      Box all = node.rect(), part = all.common(seen);
      if (all.empty()) faults_ += name(node) + " is empty\n";
      if (!part.empty()) {
        if (!scrolls_ && part.grown(1).common(all) != all) faults_ += name(node) + " reaches beyond its place\n";
        for (auto& [other, where] : widgets_)
          if (!where.grown(-1).common(part.grown(-1)).empty())
            faults_ += name(node) + " lies over " + name(*other) + '\n';
        widgets_.emplace_back(&node, part);
      }
      return;  // what lies on a widget belongs to it
    }
    if (node.clips()) {
      seen = seen.common(node.rect());
      ++scrolls_;
    }
    for (const Node* child : node.children()) look(*child, seen);
    if (node.clips()) --scrolls_;
  }

  Platform& platform_;
  std::vector<std::pair<const Node*, Box>> widgets_;
  std::string faults_;
  int scrolls_ = 0;
};
