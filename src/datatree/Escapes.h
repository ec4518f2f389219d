// Texts lie in a tree as they stand between the quotes of JSON text: `say \"hi\"`.
#pragma once

#include <string>
#include <string_view>

namespace datatree {

/// Brings a text into that form. What is valid stays as it is; the empty `buffer` takes what had to change.
std::string_view escaped(std::string_view text, std::string& buffer);

/// The text as a person reads it.
std::string unescaped(std::string_view text);

}  // namespace datatree
