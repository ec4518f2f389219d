/*
 * Keeps a record as JSON text or as a list of members, shared by all copies. Text is taken apart
 * only when somebody asks for a member, and the result is kept for later. A change makes a new
 * list that shares the other members, and its text is put together on demand.
 */
#include "server/Written.h"

struct Written::Record {
  std::string text;  // none: it was put together from its members
  mutable Members members{};
  mutable bool isOpen = false;  // whether the members of the text are known
};

Written::Written(FieldView record) : record_(std::make_shared<const Record>(Record{record.Print()})) {}

Written::Written(Members members)
    : record_(std::make_shared<const Record>(Record{"", std::move(members), true})) {}

bool Written::isObject() const { return record_->text.empty() || record_->text.starts_with('{'); }

// Most records are compared and sent as they are, and nobody ever looks into them.
const Written::Members& Written::members() const {
  // Marked as open even if it is no object, so the text is looked at once and the list stays
  // empty.
  if (!std::exchange(record_->isOpen, true) && isObject()) {
    const BSONObject record(record_->text);
    for (auto [name, member] : record) record_->members.emplace_back(name, member);
  }
  return record_->members;
}

const Written* Written::find(std::string_view name, size_t near) const {
  const Members& all = members();
  // Starts at `near` and goes round: of 5 members with `near` 3 it tries 3, 4, 0, 1, 2.
  for (size_t n = 0; n < all.size(); ++n)
    if (const auto& [key, member] = all[(near + n) % all.size()]; key == name) return &member;
  return nullptr;
}

Written Written::with(const std::string& name, Written member) const {
  Members all = members();
  auto known = std::ranges::find_if(all, [&](const auto& one) { return one.first == name; });
  if (known == all.end())
    all.emplace_back(name, std::move(member));
  else
    known->second = std::move(member);
  return all;
}

std::string Written::text() const {
  if (!record_->text.empty()) return record_->text;
  std::string text;
  for (const auto& [name, member] : record_->members)
    text.append(text.empty() ? "\"" : ",\"").append(name).append("\":").append(member.text());
  return "{" + text + "}";
}

bool operator==(const Written& a, const Written& b) {
  const Written::Record &one = *a.record_, &other = *b.record_;
  if (&one == &other) return true;
  // Two texts are equal only letter by letter; otherwise members are compared in their order.
  if (!one.text.empty() && !other.text.empty()) return one.text == other.text;
  return a.isObject() && b.isObject() && a.members() == b.members();
}
