// Right-to-left writing: joins the letters of a paragraph, and tells in which order a line shows them.
#pragma once

#include "engine/Letters.h"

class Bidi {
 public:
  void begin(size_t letters);  // a new text

  // Joins and mirrors the letters [from, to). True if the paragraph runs from right to left.
  bool paragraph(std::vector<Letter>& letters, size_t from, size_t to);

  bool isPlain() const { return levels_.empty(); }  // everything runs from left to right
  bool isRightToLeft(size_t letter) const { return !isPlain() && (levels_[letter] & 1); }
  // The letters of a line as they stand from left to right. Only for text that is not plain.
  std::span<const int> order(size_t from, size_t to, bool rightToLeft);

 private:
  std::vector<uint32_t> codes_, types_;
  std::vector<signed char> levels_;
  std::vector<int> order_;
  size_t size_ = 0;
};
