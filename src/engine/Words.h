// What a widget says: words, a key of the text table, or a function. A key and a function are asked anew in
// every frame in which the widget is shown, so it follows what they read.
//
//   Text title{this, "Nation"_t};
//   Text level{this, [this] { return "Lv. " + std::to_string(level()); }};
#pragma once

#include "std.h"

class Platform;

class Words {
 public:
  Words() = default;
  template <std::convertible_to<std::string> T>
  Words(T&& words) : words_(std::forward<T>(words)) {}
  template <class F>
  requires std::convertible_to<std::invoke_result_t<F&>, std::string> Words(F ask) : ask_(std::move(ask)) {}
  static Words key(std::string_view key) {
    Words words{std::string(key)};
    words.isKey_ = true;
    return words;
  }

  std::string now(const Platform& platform) const;
  bool live() const { return isKey_ || ask_; }
  bool empty() const { return words_.empty() && !ask_; }
  std::string_view key() const { return isKey_ ? std::string_view(words_) : std::string_view(); }

 private:
  friend class Text;
  std::string words_;
  std::function<std::string()> ask_;
  bool isKey_ = false;
};

inline Words operator""_t(const char* key, size_t length) { return Words::key({key, length}); }
