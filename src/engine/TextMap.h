// A table by names that is found in with a `std::string_view`, in the same short time however much it holds.
#pragma once

#include <functional>
#include <string>
#include <unordered_map>

struct TextHash : std::hash<std::string_view> {
  using is_transparent = void;
};

template <class Value>
using TextMap = std::unordered_map<std::string, Value, TextHash, std::equal_to<>>;
