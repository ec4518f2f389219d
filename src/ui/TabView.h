// Pages, one of which is seen, and a tab for each. The choice stays when the panel is closed.
//
//   TabView tabs_{this, {16, 68, 868, 452}};
//   LanguagePage language_{tabs_.page("LanguageSetting"_t)};  // or any widgets
//   OtherPage other_{tabs_.page("Other"_t)};
//
// `tabs_.choose("Other")` also works while the panel is hidden; `u.openAt<CtlGuideUI>("Other")` from
// anywhere. A tab is locked with `setUsable(tabs_.tab("Other"), why)`.
#pragma once

#include "engine/Button.h"

class TabView : public Node {
 public:
  explicit TabView(Parent parent, Place place = {});

  Node& page(Words caption);
  // A tab that does something instead; the page stays.
  void action(Words caption, Button::Action act);

  void choose(std::string_view key) { choose(find(key)); }
  void choose(size_t tab);
  bool has(std::string_view key) const { return find(key) < tabs_.size(); }
  Button& tab(std::string_view key) const;  // a hidden one leaves its place to the others
  Button* tabOf(const Node& page) const;    // none: it is no page of this
  size_t chosen() const { return chosen_; }
  std::vector<size_t> pages() const;  // the tabs that have one

  size_t mostInARow = 6;
  // The key of the tab with which it comes, unless somebody has chosen one meanwhile. Empty: the last one.
  std::function<std::string_view()> opensOn;
  // A tab was pressed, also that of the page which is seen already.
  std::function<void(size_t tab)> pressed;

 protected:
  void onShown() override;
  void arrange() override;

 private:
  class TabButton;
  struct Tab {
    TabButton* button;
    Node* page;  // none: an action
  };
  TabButton& add(Words caption, Button::Action act);
  size_t find(std::string_view key) const;

  const bool isInner_;  // within the page of another: its tabs are only underlined
  std::vector<Tab> tabs_;
  size_t chosen_ = std::numeric_limits<size_t>::max();
  bool isChosen_ = false;  // while nobody saw it
};
