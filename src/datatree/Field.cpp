/*
 * Implements the handles through which a tree is read and changed. A handle is a record plus the
 * generation it was made for; if they no longer match, it reads as nothing. Reading passes through
 * find and element, and changes pass through writable, which throws for a dead handle. New content
 * is written into a record by FieldContent::fill, which also marks the change, whereas a removal
 * is marked in Field::remove. FieldSlot joins the two sides, so that assigning to a missing member
 * can still add it.
 */
#include "datatree/DataTree.h"
#include "datatree/Escapes.h"
#include "datatree/Node.h"
#include "datatree/Writer.h"
#include "datatree/XSONObject.h"

using datatree::Node;
using datatree::Root;
using datatree::Text;

FieldView::FieldView(const Node& there) : node(&there), generation(there.generation) {}

// The record is read even when it was removed, so its memory has to last as long as the tree.
bool FieldView::alive() const { return node->generation == generation; }

FieldView::operator bool() const { return type() != Type::Null; }

FieldView::Type FieldView::type() const { return alive() ? node->type : Type::Null; }

const Node* FieldView::find(std::string_view name) const {
  if (!alive()) return nullptr;
  // The name is tried as given first, then in its escaped form: say "hi" is stored as say \"hi\".
  // If escaping changed nothing, the same pointer comes back and a second search would be
  // pointless.
  if (const Node* member = node->find(Text::of(name))) return member;
  std::string buffer;
  std::string_view stored = datatree::escaped(name, buffer);
  return stored.data() == name.data() ? nullptr : node->find(Text::of(stored));
}

const Node* FieldView::element(Value index) const {
  return index >= 0 && index < Count() ? node->children.list[index] : nullptr;
}

FieldView FieldView::operator[](std::string_view name) const {
  const Node* member = find(name);
  // Keeps the last record that was there, with a generation that doesn't fit. The result reads as
  // nothing, yet path() can still tell in an error how far the way led.
  return member ? FieldView(*member) : FieldView(node, 0);
}

FieldView FieldView::operator[](Value index) const {
  const Node* member = element(index);
  return member ? FieldView(*member) : FieldView(node, 0);
}

FieldView FieldView::at(std::string_view name) const {
  if (FieldView member = (*this)[name]) return member;
  throw DataTreeError("there is no \"" + std::string(name) + "\" in \"" + path() + "\"");
}

bool FieldView::HasField(std::string_view name) const { return find(name) != nullptr; }

bool FieldView::HasFields(std::initializer_list<std::string_view> names) const {
  return IsObject() && std::ranges::all_of(names, [&](std::string_view name) { return HasField(name); });
}

// Baked text passes IsObject but is no container, so it counts 0 members and a loop over it ends
// at once.
int FieldView::Count() const { return isContainer() ? static_cast<int>(node->children.count) : 0; }

Value FieldView::GetNumber(Value fallback) const {
  // Numbers lie in the record combined with a mask by XOR; the same XOR here undoes what
  // FieldContent::fill did.
  if (IsNumber()) return static_cast<Value>(node->masked ^ datatree::mask());
  return IsNull() ? fallback : 0;
}

bool FieldView::b(bool fallback) const { return IsNull() ? fallback : IsBool() && node->truth; }

std::string FieldView::str(std::string_view fallback) const {
  if (IsNull()) return std::string(fallback);
  return std::string(node->hasText() ? node->text.view() : "");
}

std::string FieldView::text() const { return datatree::unescaped(IsString() ? node->text.view() : ""); }

std::string FieldView::key() const { return std::string(alive() ? node->key.view() : ""); }

std::string FieldView::path() const {
  std::string path;
  // Climbs from the record to the root, which has no parent and adds no name. Array positions are
  // not stored but searched for among the siblings.
  for (const Node* place = node; place->parent; place = place->parent) {
    const auto& siblings = place->parent->children;
    std::string name =
        place->parent->type == Type::Object
            ? std::string(place->key.view())
            : std::to_string(std::find(siblings.begin(), siblings.end(), place) - siblings.begin());
    path = path.empty() ? name : name + "." + path;
  }
  return path;
}

std::string FieldView::Print(bool pretty) const {
  std::string text;
  Print(text, pretty);
  return text;
}

void FieldView::Print(std::string& appendTo, bool pretty) const {
  datatree::Writer(alive() ? *node : datatree::nothing, appendTo, pretty).run();
}

std::ostream& operator<<(std::ostream& out, FieldView field) { return out << field.Print(); }

BSONObject FieldView::ToBSONObject() const { return DataTree(*this, true); }
XSONObject FieldView::ToXSONObject() const { return DataTree(*this, true); }

std::map<std::string, std::string> FieldView::ToDictionary() const {
  std::map<std::string, std::string> dictionary;
  if (type() != Type::Object) return dictionary;
  for (auto [name, member] : *this) {
    if (member.IsString()) dictionary.emplace(name, member.str());
    if (member.IsNumber()) dictionary.emplace(name, std::to_string(member.GetNumber()));
    if (member.IsBool()) dictionary.emplace(name, member.b() ? "True" : "False");
  }
  return dictionary;
}

std::size_t FieldView::GetHashCode() const { return std::hash<std::string>()(Print()); }

// Both sides are printed whole for each comparison, which is costly for large containers.
bool operator==(FieldView a, FieldView b) { return a.Print() == b.Print(); }

bool operator==(FieldView field, std::string_view text) {
  // Matches the stored form as well as the readable one, so a caller may pass either.
  return field.IsString() && (field.node->text.view() == text || field.text() == text);
}

Field::Field(DataTree& tree) : FieldView(tree) {}

Node& Field::writable() const {
  if (alive()) return const_cast<Node&>(*node);
  throw DataTreeError("a change of what is not there, in \"" + path() + "\"");
}

FieldSlot Field::operator[](std::string_view name) {
  const Node* member = find(name);
  if (member) return {Field(*member), {}};
  // Under a living parent the slot remembers the name, so that an assignment can add the member.
  // If the parent is missing too, the name stays null and the assignment throws in writable.
  return {Field(node, 0), alive() ? name : std::string_view()};
}

FieldSlot Field::operator[](Value index) {
  const Node* member = element(index);
  return {member ? Field(*member) : Field(node, 0), {}};
}

Field Field::at(std::string_view name) { return Field(*std::as_const(*this).at(name).node); }

void Field::Set(const FieldContent& content) {
  Node& place = writable();
  // Content that is not there removes the field from its parent. A root has none, so it becomes
  // null instead.
  if (!content.there && place.parent) return Field(*place.parent).remove(&place);
  // Setting a field to itself has to stop here, because its type is cleared below before the
  // content would be copied from it.
  if (content.copied.alive() && content.copied.node == &place) return;
  // What was there ends last: the new content may be a part of it.
  Node old = place;
  place.type = Type::Null;
  content.fill(place);
  Root::of(place).empty(old);
}

void Field::SetNumber(Value number) { Set(number); }

// 5 with a difference of -8 becomes 0, not -3.
void Field::IncNumber(Value difference) { Set(std::max<Value>(0, safeAdd(GetNumber(), difference))); }

void Field::SetField(std::string_view name, const FieldContent& content) {
  if (!content.there) return RemoveField(name);
  become(Type::Object);
  if (const Node* member = find(name))
    Field(*member).Set(content);
  else
    append(content, name);
}

void Field::AddField(std::string_view name, const FieldContent& content) {
  if (!content.there) return;
  become(Type::Object);
  if (!HasField(name)) append(content, name);
}

void Field::Add(const FieldContent& content) {
  if (!content.there) return;
  become(Type::Array);
  append(content);
}

void Field::RemoveField(std::string_view name) { remove(find(name)); }

void Field::RemoveAt(Value index) { remove(element(index)); }

void Field::Remove(const FieldContent& content) {
  if (!IsArray() || !content.there) return;
  DataTree wanted;
  // The content gets a tree of its own, so that it can be compared with the elements as a field.
  wanted.Set(content);
  for (Value i = 0; i < Count(); ++i) {
    if (std::as_const(*this)[i] == FieldView(wanted)) return RemoveAt(i);
  }
}

void Field::become(Type container) { Root::of(writable()).become(writable(), container); }

void Field::append(const FieldContent& content, std::string_view name) {
  std::string buffer;
  Root& root = Root::of(writable());
  // Nothing here looks for a member of the same name; SetField and AddField do that before they
  // call. The child is filled before it is attached, so a copy of the container itself doesn't
  // include it.
  Node& child = root.make(writable(), Text::of(datatree::escaped(name, buffer)));
  content.fill(child);
  root.append(writable(), child);
}

void Field::remove(const Node* child) {
  Root& root = Root::of(writable());
  if (!child) return;
  // Marked while the child still has its place in the tree.
  root.mark(*child);
  root.remove(writable(), const_cast<Node&>(*child));
}

void Field::Clear() { Set(nullptr); }

// {"a":1,"b":{"x":1}} merged with {"a":2,"b":{"y":3}} gives {"a":2,"b":{"x":1,"y":3}}. Where the
// other side has a container and the own member is of a different kind, other than null, the own
// one stays.
void Field::Merge(FieldView other) {
  if (IsNull()) return Absorb(other);
  if (type() != other.type()) return;
  if (IsObject()) {
    for (auto [name, theirs] : other) {
      if (theirs.isContainer() && HasField(name))
        (*this)[name].Merge(theirs);
      else
        SetField(name, theirs);
    }
  }
  // Elements are matched by position: [1,2,3] with [7,8] gives [7,8,3]. Pairs of different kinds
  // are passed over, and a longer array is ignored altogether.
  if (IsArray() && other.Count() <= Count()) {
    for (Value i = 0; i < other.Count(); ++i) {
      Field own = (*this)[i];
      if (own.type() != other[i].type()) continue;
      if (own.isContainer())
        own.Merge(other[i]);
      else
        own.Set(other[i]);
    }
  }
}

void Field::Absorb(FieldView other) {
  if (!other) return;
  if (!isContainer() || !other.isContainer()) return Set(other);
  become(other.type());
  int count = other.Count();
  // Members are appended even if the name exists already. Reading finds the first, so the old
  // value stays the visible one.
  for (Value i = 0; i < count; ++i) append(other[i], other[i].key());
}

void Field::AbsorbArray(FieldView other) {
  // Counted once before the loop, so that an array can absorb itself: [1,2] becomes [1,2,1,2] and
  // the loop ends.
  int count = other.Count();
  for (Value i = 0; i < count; ++i) Add(other[i]);
}

void Field::Bake() { Set(FieldContent::baked(Print())); }

// Makes `a["x"] = b["y"]` copy the content instead of the handle. If the right side is missing,
// the member on the left is removed.
void FieldSlot::operator=(const FieldSlot& other) && { std::move(*this) = FieldContent(other); }

void FieldSlot::operator=(const FieldContent& content) && {
  // A name means that the member is new and `node` is its parent. The slot's own generation
  // doesn't fit, so a fresh handle is made from the record.
  if (name.data())
    Field(*node).SetField(name, content);
  else
    Set(content);
}

// JSON null is alive and is therefore put in as null, while a missing field makes content that
// removes or adds nothing.
FieldContent::FieldContent(FieldView field) : copied(field), there(field.alive()) {}

FieldContent FieldContent::baked(std::string_view json) {
  FieldContent content(json);
  content.type = FieldView::Type::Baked;
  return content;
}

void FieldContent::fill(Node& node) const {
  Root& root = Root::of(node);
  if (copied.alive()) {
    root.copy(node, *copied.node);
  } else {
    std::string buffer;
    // A text is brought into its stored form first, whereas baked text is kept exactly as given,
    // so the caller answers for its being valid JSON.
    if (type == FieldView::Type::String) node.text = root.keep(Text::of(datatree::escaped(text, buffer)));
    if (type == FieldView::Type::Baked) node.text = root.keep(Text::of(text));
    if (type == FieldView::Type::Bool) node.truth = number != 0;
    if (type == FieldView::Type::Number) node.masked = static_cast<std::uint64_t>(number) ^ datatree::mask();
    node.type = type;
  }
  root.mark(node);
}
