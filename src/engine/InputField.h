// A line that a person types, or several. Setting it from code never calls `changed` or `finished`.
#pragma once

#include "engine/Input.h"
#include "engine/Text.h"

class Button;

class InputField : public Node {
 public:
  using Action = std::function<void(const std::string&)>;
  explicit InputField(Parent parent, Words placeholder = {}, Place place = {});

  std::string value() const;
  void set(std::string_view value);
  void setInteractable(bool interactable) { interactable_ = interactable; }

  Words placeholder;
  std::string hint() const { return placeholder.now(platform()); }
  bool hiddenLetters = false;
  bool digitsOnly = false;
  bool manyLines = false;     // Enter begins another one
  size_t limit = 0;           // letters; 0: any number
  float margin = 0;           // above and below, of its place: takes presses but is not drawn
  Action changed;             // with every letter
  Action finished;            // on Enter, on leaving, and before any other press; may set the value
  Button* submits = nullptr;  // what Enter presses then

  bool interactable() const override { return interactable_; }
  bool solid() const override { return true; }
  std::string caption() const override;
  Size wish(float) const override { return {0, look::touch}; }
  void onPress(Touch& touch) override;
  void onDrag(Touch& touch) override;

  // From the pointer.
  virtual void typed(std::string_view letters);  // or pasted
  void key(const InputEvent& event);
  virtual void finishEdit();

 protected:
  void onHidden() override;
  void draw(Canvas& canvas) override;

 private:
  TextLayout layout() const;                     // of the letters as they are seen
  Point begin(const TextLayout& letters) const;  // where they stand, as far as they are scrolled
  size_t letterAt(Point onScreen) const;
  static size_t nearest(const TextLayout& letters, Point inThem);
  void moveLine(int by, bool select);
  void scroll(Box caret, Size room);
  std::pair<size_t, size_t> selection() const;
  void replaceSelection(std::u32string_view letters);
  void moveTo(size_t place, bool select);
  void goOn(bool back);

  std::u32string letters_;
  size_t caret_ = 0, mark_ = 0;  // what lies between them is selected
  bool interactable_ = true;
  float scrolled_ = 0;  // so that the caret of a long text can be seen: to the side, or down
};
