/*
 * Edits a row of code points with a caret and a mark, and draws it. Typing, pasting and deleting
 * all pass through `replaceSelection`, which calls `changed`; caret moves pass through `moveTo`,
 * which keeps both ends within the text. The pointer knows which field is being edited, and the
 * field asks it rather than keeping a flag. Places on the screen and in the text are matched
 * through `layout` and `begin`, which depend on the scrolling that `draw` brings up to date.
 */
#include "engine/InputField.h"

#include "engine/Button.h"
#include "engine/Platform.h"
#include "engine/Utf8.h"

namespace {
constexpr float kPadding = 12;

void collect(Node& node, std::vector<InputField*>& fields) {
  if (!node.shown()) return;
  if (auto* field = dynamic_cast<InputField*>(&node); field && field->interactable()) fields.push_back(field);
  for (Node* child : node.children()) collect(*child, fields);
}

// Keyboards of the game's languages have digits of their own.
char32_t plainDigit(char32_t c) {
  // Each set has its ten digits in a row, so the distance from its zero is the value: U'٣' is 3
  // after U'٠' and becomes U'3'.
  for (char32_t zero : {U'٠', U'۰', U'０'})
    if (c >= zero && c < zero + 10) return U'0' + (c - zero);
  return c;
}
}  // namespace

InputField::InputField(Parent parent, Words words, Place place)
    : Node(parent, place), placeholder(std::move(words)) {
  upright_ = true;
}

std::string InputField::value() const { return toUtf8(letters_); }

void InputField::set(std::string_view value) {
  letters_ = toLetters(value);
  // The limit and the digit filter aren't applied here, so the text may be longer than `limit`
  // afterwards.
  caret_ = mark_ = letters_.size();
}

std::string InputField::caption() const {
  if (letters_.empty()) return hint();
  // One star for each letter, so the length can still be read.
  return hiddenLetters ? std::string(letters_.size(), '*') : value();
}

// --- Editing

void InputField::onPress(Touch& touch) {
  if (!interactable_) return;
  platform().pointer.edit(this);
  moveTo(letterAt(touch.at), false);
}

void InputField::onDrag(Touch& touch) {
  // The mark stays where the press put it, and the caret follows the finger. A drag that began
  // without editing selects nothing.
  if (platform().pointer.editing() == this) moveTo(letterAt(touch.at), true);
}

void InputField::onHidden() {
  if (platform().pointer.editing() == this) platform().pointer.endEdit();
}

void InputField::finishEdit() {
  mark_ = caret_;
  // The action is copied, so it may replace `finished` while it runs. The value is read when it is
  // called. `changed` is handled in the same way.
  if (finished) platform().guard(*this, "finished", [this, act = finished] { act(value()); });
}

void InputField::typed(std::string_view text) {
  std::u32string letters = toLetters(text);
  // Has to come before the filter, which lets only 0 to 9 through and would drop the other digits.
  if (digitsOnly) std::ranges::transform(letters, letters.begin(), plainDigit);
  std::erase_if(letters, [this](char32_t c) {
    if (c == U'\n' && manyLines) return false;
    return c < U' ' || (digitsOnly && (c < U'0' || c > U'9'));
  });
  auto [from, to] = selection();
  // The selected letters will go, so their room counts as free: with a limit of 10, 8 letters and
  // 3 of them selected, 5 fit. The inner minimum keeps the unsigned difference from wrapping when
  // the text is already over the limit.
  if (limit > 0)
    letters.resize(std::min(letters.size(), limit - std::min(limit, letters_.size() - (to - from))));
  // If nothing is left after filtering, the selection stays instead of being deleted.
  if (!letters.empty()) replaceSelection(letters);
}

void InputField::replaceSelection(std::u32string_view letters) {
  auto [from, to] = selection();
  letters_.replace(from, to - from, letters);
  caret_ = mark_ = from + letters.size();
  if (changed) platform().guard(*this, "changed", [this, act = changed] { act(value()); });
}

void InputField::key(const InputEvent& event) {
  auto [from, to] = selection();
  bool selected = from != to;
  switch (event.key) {
    case Key::enter:
      if (manyLines) return typed("\n");
      // Editing ends before the button is pressed, and a hidden button isn't pressed at all.
      platform().pointer.endEdit();
      if (submits && submits->shown()) submits->press();
      return;
    case Key::escape:
      return platform().pointer.endEdit();
    case Key::backspace:
      // With nothing selected, the letter before the caret is selected first, so that one path
      // deletes both. At the beginning mark and caret stay equal and nothing happens.
      if (!selected && caret_ > 0) mark_ = caret_ - 1;
      if (mark_ != caret_) replaceSelection({});
      return;
    case Key::del:
      if (!selected && caret_ < letters_.size()) mark_ = caret_ + 1;
      if (mark_ != caret_) replaceSelection({});
      return;
    case Key::left:
      // Without shift, a selection collapses to its near edge instead of moving one letter on. To
      // the right it works alike, and `moveTo` stops at the end.
      return moveTo(selected && !event.shift ? from : caret_ - (caret_ > 0), event.shift);
    case Key::right:
      return moveTo(selected && !event.shift ? to : caret_ + 1, event.shift);
    case Key::up:
    case Key::down:
      if (manyLines) return moveLine(event.key == Key::up ? -1 : 1, event.shift);
      return moveTo(event.key == Key::up ? 0 : letters_.size(), event.shift);
    case Key::home:
      return moveTo(0, event.shift);
    case Key::end:
      return moveTo(letters_.size(), event.shift);
    case Key::selectAll:
      mark_ = 0;
      return moveTo(letters_.size(), true);
    case Key::copy:
    case Key::cut:
      // Hidden letters never reach the clipboard, and without a selection its content is kept.
      if (!selected || hiddenLetters) return;
      platform().window->setClipboard(toUtf8(letters_.substr(from, to - from)));
      if (event.key == Key::cut) replaceSelection({});
      return;
    case Key::paste:
      // Pasted text goes the way of typed text, through the same filter and limit.
      return typed(platform().window->clipboard());
    case Key::tab:
      return goOn(event.shift);
  }
}

// To the next field of the same panel, in the order in which they were made; from the last to the first.
void InputField::goOn(bool back) {
  std::vector<InputField*> fields;
  // Climbs until something around holds at least two usable fields. The list is emptied at each
  // level, since the wider search finds the same fields again.
  for (Node* around = parent(); around && fields.size() < 2; around = around->parent())
    fields.clear(), collect(*around, fields);
  if (fields.empty()) return;  // all were switched off while he typed
  // One step back is the same as size - 1 steps on, which avoids a negative number: from the first
  // of three, (0 + 2) % 3 is the last.
  size_t step = back ? fields.size() - 1 : 1;
  auto here = static_cast<size_t>(std::ranges::find(fields, this) - fields.begin());
  InputField& next = *fields[(here + step) % fields.size()];
  if (&next == this) return;
  platform().pointer.edit(&next);
  next.moveTo(0, false);
  next.moveTo(next.letters_.size(), true);  // what is typed takes its place
}

std::pair<size_t, size_t> InputField::selection() const { return std::minmax(caret_, mark_); }

void InputField::moveTo(size_t place, bool select) {
  caret_ = std::min(place, letters_.size());
  if (!select) mark_ = caret_;
}

void InputField::moveLine(int by, bool select) {
  auto letters = layout();
  Box caret = letters.carets.at(caret_);
  // The middle of the line above or below, taking it to be as high as this one: a caret at 20 with
  // height 20 aims at 50 when going down. Beyond the text the caret goes to its beginning or end.
  Point there{caret.x, caret.y + caret.h * (0.5f + static_cast<float>(by))};
  if (there.y < 0 || there.y > letters.size.h) return moveTo(by < 0 ? 0 : letters_.size(), select);
  moveTo(nearest(letters, there), select);
}

// --- The picture

TextLayout InputField::layout() const {
  float width = manyLines ? box().w - 2 * kPadding : 0;
  // The dots are as many as the letters, so that caret numbers fit both. Tags are off, so a typed
  // "<" is shown as it is.
  return platform().fonts.layout(
      toUtf8(hiddenLetters ? std::u32string(letters_.size(), U'•') : letters_),
      {.size = look::body.size, .colour = look::ink, .wrap = manyLines, .tags = false}, width);
}

Point InputField::begin(const TextLayout& letters) const {
  Size size = box().size();
  if (manyLines) return {kPadding, kPadding - scrolled_};
  // Where reading goes from the right, short text stands at the right edge: 100 wide in a field of
  // 300 leaves 176 free. Text that is too long leaves nothing, and scrolling takes over.
  float free = parent()->mirrored() ? std::max(0.f, size.w - 2 * kPadding - letters.size.w) : 0;
  return {kPadding + free - scrolled_, (size.h - letters.size.h) / 2};
}

size_t InputField::letterAt(Point onScreen) const {
  auto letters = layout();
  return nearest(letters, toLocal(onScreen) - begin(letters));
}

// In the nearest line the nearest letter.
size_t InputField::nearest(const TextLayout& letters, Point at) {
  auto distance = [at](const Box& caret) {
    // Pairs compare the height first, so a caret in the touched line wins over one that is closer
    // sideways in another line.
    return std::pair(std::max({caret.y - at.y, at.y - caret.bottom(), 0.f}), std::abs(caret.x - at.x));
  };
  auto found = std::ranges::min_element(letters.carets, {}, distance);
  return found == letters.carets.end() ? 0 : static_cast<size_t>(found - letters.carets.begin());
}

void InputField::scroll(Box caret, Size room) {
  float from = manyLines ? caret.y : caret.x, to = manyLines ? caret.bottom() - room.h : caret.x - room.w + 2;
  bool editing = platform().pointer.editing() == this;
  // Moves no further than needed to show the caret. With room for 200 and the caret at 250,
  // anything from 52 to 250 will do: 0 becomes 52, and 100 stays. A field that isn't edited shows
  // its beginning.
  scrolled_ = editing ? std::clamp(scrolled_, std::max(0.f, to), std::max(0.f, from)) : 0;
}

void InputField::draw(Canvas& canvas) {
  Size size = box().size();
  bool editing = platform().pointer.editing() == this;
  const Box paper{0, margin, size.w, size.h - 2 * margin};
  canvas.box(paper, interactable_ ? look::field : look::row, 8);
  canvas.frame(paper, editing ? look::plain : look::edge, editing ? 2 : 1, 8);

  float above = manyLines ? kPadding : margin + 4;
  Box inside{kPadding, above, size.w - 2 * kPadding, size.h - 2 * above};
  canvas.clip(inside.grown(2));
  if (letters_.empty()) {
    TextStyle faint{.size = look::body.size, .colour = look::inkFaint, .wrap = manyLines, .tags = false};
    auto empty = platform().fonts.fit(hint(), faint, inside.size(), look::smallest);
    canvas.text(empty, {kPadding, manyLines ? kPadding : (size.h - empty.size.h) / 2});
  }
  auto shown = layout();
  Box caret = shown.carets.at(std::min(caret_, shown.carets.size() - 1));
  // Before `begin`, which reads the new scrolling.
  scroll(caret, inside.size());
  Point at = begin(shown);
  if (auto [from, to] = selection(); editing && to < shown.carets.size()) {
    // Letter by letter, because in mixed directions the selected ones need not stand side by side.
    // Where the next caret is in another line there is no width to paint.
    for (size_t i = from; i < to; ++i) {
      const Box &a = shown.carets[i], &b = shown.carets[i + 1];
      if (a.y != b.y) continue;
      canvas.box({at.x + std::min(a.x, b.x), at.y + a.y, std::abs(b.x - a.x), a.h}, look::accent.faded(0.5f));
    }
  }
  if (!letters_.empty()) canvas.text(shown, at);
  bool blinkOn = std::fmod(platform().clock.seconds(), 1.0) < 0.6;
  if (editing && blinkOn) canvas.box({at.x + caret.x - 1, at.y + caret.y, 2, caret.h}, look::ink);
  canvas.unclip();
}
