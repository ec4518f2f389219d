#include "ui/TabView.h"

#include "engine/Platform.h"

namespace {
// All tabs have the letters of the longest one. One that needs smaller ones than these shrinks alone.
constexpr float kSmallest = 16;

bool liesInTabs(const Node* node) {
  while (node && !dynamic_cast<const TabView*>(node)) node = node->parent();
  return node;
}

}  // namespace

class TabView::TabButton : public Button {
 public:
  TabButton(TabView& tabs, Words caption, Button::Action act)
      : Button(tabs, std::move(caption), std::move(act)), isInner_(tabs.isInner_) {}

  void setChosen(bool chosen) {
    chosen_ = chosen;
    label.setColour(isInner_ ? (chosen ? look::plain : look::inkFaint)
                             : (chosen ? look::inkOnDark : look::ink));
  }

  // The size at which its words fit, and the one that it has.
  float fitting() const {
    return platform().fonts.fit(label.words(), look::caption, wordsBox().size(), kSmallest).styleSize;
  }
  void setLetters(float size) {
    TextStyle style = label.style();
    if (style.size == size) return;
    style.size = size;
    label.setStyle(style);
  }

 protected:
  void arrange() override {
    Button::arrange();
    giveBox(label, wordsBox());
  }
  void draw(Canvas& canvas) override {
    Size size = box().size();
    if (isInner_) {
      if (isDown()) canvas.box({0, 0, size.w, size.h}, look::row, look::round);
      float line = chosen_ ? 5 : 2;
      canvas.box({0, size.h - 4 - line, size.w, line}, chosen_ ? look::plain : look::groove, line / 2);
      return;
    }
    Colour ground = grey ? look::unusable : chosen_ ? look::plain : isDown() ? look::edge : look::row;
    canvas.shade({0, 0, size.w, size.h}, ground.towards(colours::white, 0.14f), ground, look::round);
    canvas.frame({0, 0, size.w, size.h}, look::edge, 1, look::round);
    if (chosen_) canvas.box({size.w * 0.25f, size.h - 5, size.w * 0.5f, 3}, look::accent, 1.5f);
  }

 private:
  // An inner one has no plate, so its words need no edge.
  Box wordsBox() const {
    Box words = labelBox();
    return isInner_ ? Box{2, words.y, boxNow().w - 4, words.h} : words;
  }

  const bool isInner_;
  bool chosen_ = false;
};

TabView::TabView(Parent parent, Place place)
    : Node(parent, place), isInner_(liesInTabs(&static_cast<Node&>(parent))) {}

TabView::TabButton& TabView::add(Words caption, Button::Action act) {
  auto& button = make<TabButton>(*this, std::move(caption), std::move(act));
  button.setChosen(false);
  return button;
}

Node& TabView::page(Words caption) {
  size_t number = tabs_.size();
  Node& page = makeHidden<Node>();
  auto press = [this, number] {
    choose(number);
    if (pressed) pressed(number);
  };
  tabs_.push_back({&add(std::move(caption), press), &page});
  if (chosen_ >= tabs_.size()) choose(number);
  isChosen_ = false;
  return page;
}

void TabView::action(Words caption, Button::Action act) {
  tabs_.push_back({&add(std::move(caption), std::move(act)), nullptr});
}

void TabView::choose(size_t number) {
  if (number >= tabs_.size()) throw std::out_of_range("No such tab");
  if (!tabs_[number].page) return tabs_[number].button->press();
  for (size_t i = 0; i < tabs_.size(); ++i) {
    tabs_[i].button->setChosen(i == number);
    if (tabs_[i].page && i != number) tabs_[i].page->hide();
  }
  chosen_ = number;
  isChosen_ = !shown();
  tabs_[number].page->show();
}

void TabView::onShown() {
  std::string_view first = opensOn && !isChosen_ ? opensOn() : "";
  if (!first.empty()) choose(first);
  isChosen_ = false;
}

std::vector<size_t> TabView::pages() const {
  std::vector<size_t> numbers;
  for (size_t i = 0; i < tabs_.size(); ++i)
    if (tabs_[i].page) numbers.push_back(i);
  return numbers;
}

Button& TabView::tab(std::string_view key) const { return *tabs_.at(find(key)).button; }

Button* TabView::tabOf(const Node& page) const {
  for (const Tab& tab : tabs_)
    if (tab.page == &page) return tab.button;
  return nullptr;
}

size_t TabView::find(std::string_view key) const {
  size_t i = 0;
  while (i < tabs_.size() && tabs_[i].button->label.key() != key) ++i;
  return i;
}

void TabView::arrange() {
  Size size = boxNow().size();
  auto count =
      static_cast<size_t>(std::ranges::count_if(tabs_, [](const Tab& tab) { return tab.button->on(); }));
  size_t rows = (count + mostInARow - 1) / mostInARow, inRow = rows ? (count + rows - 1) / rows : 1;
  float width = (size.w + look::gap) / static_cast<float>(inRow) - look::gap;
  float top = static_cast<float>(rows) * (look::touch + look::gap);
  size_t n = 0;
  float letters = look::caption.size;
  for (const Tab& tab : tabs_) {
    if (tab.page) giveBox(*tab.page, {0, top, size.w, size.h - top});
    if (!tab.button->on()) continue;
    auto column = static_cast<float>(n % inRow), row = static_cast<float>(n / inRow);
    giveBox(*tab.button, {column * (width + look::gap), row * (look::touch + look::gap), width, look::touch});
    letters = std::min(letters, tab.button->fitting());
    ++n;
  }
  for (const Tab& tab : tabs_) tab.button->setLetters(letters);
}
