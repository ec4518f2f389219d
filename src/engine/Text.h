// Words on the screen. Colour tags are read; what another player wrote goes through `plain` first.
#pragma once

#include "engine/Look.h"
#include "engine/Node.h"
#include "engine/Words.h"

class Text : public Node {
 public:
  explicit Text(Parent parent, Words words = {}, Place place = {}, const TextStyle& style = look::body);

  void set(Words words);
  const std::string& words() const { return words_; }
  std::string_view key() const { return live_ ? live_->key() : std::string_view(); }
  void setStyle(const TextStyle& style);
  const TextStyle& style() const { return style_; }
  void setColour(Colour colour);

  Size measured() const;  // what the words cover as they are shown
  float letters() const;  // their size, as they are shown
  bool cutOff() const;    // they need more room than there is

  // Where the lines stand if the place is higher than they are.
  Align down = Align::centre;

  Size wish(float width) const override;
  std::string caption() const override;

 protected:
  void update() override {
    if (live_) change(live_->now(platform()));
  }
  void draw(Canvas& canvas) override;

 private:
  void change(std::string words);
  void forget();
  void followStage() const;
  const TextLayout& layout(Size room) const;
  Align side() const;  // what belongs together stands together, whatever its script

  std::string words_;
  std::unique_ptr<const Words> live_;  // if they can change by themselves
  TextStyle style_;
  mutable TextLayout layout_;
  mutable std::optional<Size> laidOutFor_;
  mutable Align laidOutAt_ = Align::start;
  mutable float wishWidth_ = -1;
  mutable float growth_ = 0;  // of the letters, when it was measured
  mutable Size wish_;
};
