#include "datatree/DataTree.h"
#include "datatree/Escapes.h"
#include "datatree/Node.h"
#include "datatree/Writer.h"
#include "datatree/XSONObject.h"

using datatree::Node;
using datatree::Root;
using datatree::Text;

FieldView::FieldView(const Node& there) : node(&there), generation(there.generation) {}

bool FieldView::alive() const { return node->generation == generation; }

FieldView::operator bool() const { return type() != Type::Null; }

FieldView::Type FieldView::type() const { return alive() ? node->type : Type::Null; }

const Node* FieldView::find(std::string_view name) const {
  if (!alive()) return nullptr;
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

int FieldView::Count() const { return isContainer() ? static_cast<int>(node->children.count) : 0; }

Value FieldView::GetNumber(Value fallback) const {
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

BSONObject FieldView::ToBSONObject() const { return DataTree(Print()); }
XSONObject FieldView::ToXSONObject() const { return DataTree(Print()); }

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

bool operator==(FieldView a, FieldView b) { return a.Print() == b.Print(); }

bool operator==(FieldView field, std::string_view text) { return field.IsString() && field.text() == text; }

Field::Field(DataTree& tree) : FieldView(tree) {}

Node& Field::writable() const {
  if (!alive()) throw DataTreeError("a change below \"" + path() + "\", where there is nothing");
  return const_cast<Node&>(*node);
}

FieldSlot Field::operator[](std::string_view name) {
  const Node* member = find(name);
  if (member) return {Field(*member), {}};
  return {Field(node, 0), alive() ? name : std::string_view()};
}

FieldSlot Field::operator[](Value index) {
  const Node* member = element(index);
  return {member ? Field(*member) : Field(node, 0), {}};
}

Field Field::at(std::string_view name) { return Field(*std::as_const(*this).at(name).node); }

void Field::put(Node& place, const FieldContent& content) {
  Root& root = Root::of(place);
  if (content.moved && content.moved->root.get() != &root) {
    root.take(place, *DataTree(std::move(*content.moved)).root);
  } else if (content.copied.alive()) {
    root.copy(place, *content.copied.node);
  } else {
    if (content.type == Type::String) {
      std::string buffer;
      place.text = Text::copyOf(datatree::escaped(content.text, buffer));
    } else if (content.type == Type::Baked) {
      place.text = Text::copyOf(content.text);
    } else if (content.type == Type::Bool) {
      place.truth = content.number != 0;
    } else {
      place.masked = static_cast<std::uint64_t>(content.number) ^ datatree::mask();
    }
    place.type = content.type;
  }
  root.mark(place);
}

void Field::append(Node& container, const FieldContent& content, std::string_view name) {
  Root& root = Root::of(container);
  Node& child = root.make(container, Text::copyOf(name));
  put(child, content);
  root.append(container, child);
}

void Field::Set(FieldContent content) {
  Node& place = writable();
  if (content.copied.alive() && content.copied.node == &place) return;
  if (!content.there && place.parent) return Field(*place.parent).remove(&place);
  // What was there ends last: the new content may be a part of it.
  Node old = place;
  place.type = Type::Null;
  put(place, content);
  Root::of(place).empty(old);
}

void Field::SetNumber(Value number) { Set(number); }

void Field::IncNumber(Value difference) { Set(std::max<Value>(0, safeAdd(GetNumber(), difference))); }

void Field::SetField(std::string_view name, FieldContent content) {
  if (const Node* member = find(name)) return Field(*member).Set(std::move(content));
  AddField(name, std::move(content));
}

void Field::AddField(std::string_view name, FieldContent content) {
  Node& object = writable();
  if (!content.there) return;
  Root::of(object).become(object, Type::Object);
  std::string buffer;
  if (!HasField(name)) append(object, content, datatree::escaped(name, buffer));
}

void Field::RemoveField(std::string_view name) { remove(find(name)); }
void Field::RemoveAt(Value index) { remove(element(index)); }

void Field::remove(const Node* child) {
  Node& container = writable();
  if (!child) return;
  Root& root = Root::of(container);
  root.mark(*child);
  root.remove(container, const_cast<Node&>(*child));
}

void Field::Add(FieldContent content) {
  Node& array = writable();
  if (!content.there) return;
  Root::of(array).become(array, Type::Array);
  append(array, content);
}

void Field::Remove(FieldContent content) {
  if (!IsArray() || !content.there) return;
  DataTree wanted;
  wanted.Set(std::move(content));
  for (Value i = 0; i < Count(); ++i) {
    if (std::as_const(*this)[i] == FieldView(wanted)) return RemoveAt(i);
  }
}

void Field::Clear() { Set(nullptr); }

void Field::Merge(FieldView other) {
  if (IsNull()) return Absorb(other);
  if (type() != other.type()) return;
  if (IsObject()) {
    for (auto [name, theirs] : other) {
      if (theirs.isContainer() && HasField(name))
        at(name).Merge(theirs);
      else
        SetField(name, theirs);
    }
  }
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
  if (!isContainer() || !other.isContainer()) return Set(other);
  Node& container = writable();
  Root::of(container).become(container, other.type());
  int count = other.Count();
  for (Value i = 0; i < count; ++i) append(container, other[i], other[i].node->key.view());
}

void Field::AbsorbArray(FieldView other) {
  int count = other.Count();
  for (Value i = 0; i < count; ++i) Add(other[i]);
}

void Field::Bake() { Set(FieldContent::baked(Print())); }

void FieldSlot::operator=(const FieldSlot& other) && { std::move(*this) = FieldContent(other); }

void FieldSlot::operator=(FieldContent content) && {
  if (name.data())
    Field(*node).SetField(name, std::move(content));
  else
    Set(std::move(content));
}

FieldContent::FieldContent(FieldView field) : copied(field), there(field.alive()) {}

FieldContent::FieldContent(DataTree&& tree) : moved(&tree), there(tree.alive()) {}

FieldContent FieldContent::baked(std::string_view json) {
  FieldContent content(json);
  content.type = FieldView::Type::Baked;
  return content;
}
