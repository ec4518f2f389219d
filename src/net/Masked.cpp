#include "net/Masked.h"

namespace {

// "i" is the session identifier in the clear part of a request.
constexpr std::string_view kHidden[] = {
    "password", "sessionID", "heartbeatInitSession", "sessionKey", "permKey", "memKey",
    "svrkey",   "fileKey",   "translationKey",       "i"};

void hide(Field tree) {
  if (tree.type() == FieldView::Type::Baked) tree.Set(BSONObject(tree.Print()));
  for (auto [name, member] : tree) {
    if (std::ranges::count(kHidden, name))
      member.Set("***");
    else
      hide(member);
  }
}

}  // namespace

std::string masked(FieldView message) {
  BSONObject copy(message);
  hide(copy);
  return copy.Print();
}
