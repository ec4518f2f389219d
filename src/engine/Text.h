// Words on the screen. Colour tags are read; what another player wrote goes through `plain` first.
#pragma once

#include "engine/Look.h"
#include "engine/Node.h"

class Text : public Node {
 public:
  explicit Text(Parent parent, std::string words = {}, Box place = {}, TextStyle style = {.colour = look::ink});

  void set(std::string words);
  const std::string& words() const { return words_; }
  void setStyle(const TextStyle& style);
  const TextStyle& style() const { return style_; }
  void setColour(Colour colour);

  Size measured() const;   // what the words cover as they are shown
  bool cutOff() const;     // they need more room than there is

  // Where the lines stand if the place is higher than they are.
  Align down = Align::centre;

  Size wish(float width) const override;
  std::string caption() const override;

 protected:
  void draw(Canvas& canvas) override;

 private:
  // In a place of fixed size long words get smaller letters, down to 60 %: translations differ in length.
  const TextLayout& layout(Size room) const;

  std::string words_;
  TextStyle style_;
  mutable TextLayout layout_;
  mutable std::optional<Size> laidOutFor_;
};
