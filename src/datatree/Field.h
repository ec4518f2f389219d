// A field is one place in a tree of JSON text: a number, a text, an object with its members ...
//
//   Value gem = db["playerInfo"]["gem"].GetNumber();
//   for (auto [id, building] : db["buildings"]) if (building["type"] == "Palace") ...
//   db["playerInfo"]["name"] = "Ann";
//
// Reading what is not there gives nothing, and nothing reads as 0, "", false and no members. A change made
// through something missing throws, so that none is lost in silence.
//
// Fields are small handles, to be passed by value and looked up again when
// they are needed. One stays good while the tree around it changes; once
// its own record was removed it reads as nothing. It ends with its tree.
#pragma once

#include <compare>
#include <initializer_list>
#include <iosfwd>
#include <iterator>
#include <map>
#include <stdexcept>
#include <string>
#include <string_view>
#include <tuple>

#include "datatree/Value.h"

class BSONObject;
class FieldContent;
class DataTree;
class Field;
class FieldSlot;
class XSONObject;
template <class F>
class FieldIterator;

namespace datatree {
struct Node;
extern const Node nothing;
}  // namespace datatree

/// Missing members that were asked for with `at`, writes through nothing, unreadable text.
struct DataTreeError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

template <class T>
concept Arithmetic = std::is_arithmetic_v<T>;

/// A field that is only read.
class FieldView {
 public:
  enum class Type : std::uint8_t { Null, String, Number, Object, Array, Bool, Baked };

  FieldView() = default;  // nothing

  /// Whether there is something. JSON null counts as absent.
  explicit operator bool() const;
  Type type() const;
  bool IsNull() const { return type() == Type::Null; }
  bool IsString() const { return type() == Type::String; }
  bool IsNumber() const { return type() == Type::Number; }
  bool IsBool() const { return type() == Type::Bool; }
  bool IsArray() const { return type() == Type::Array; }
  bool IsObject() const { return type() == Type::Object || type() == Type::Baked; }
  bool isContainer() const { return type() == Type::Object || type() == Type::Array; }

  /// A member of an object (of two with the same name the first), an element of any container.
  FieldView operator[](std::string_view name) const;
  FieldView operator[](Value index) const;
  /// The same for what must be there: throws, and names the path.
  FieldView at(std::string_view name) const;
  bool HasField(std::string_view name) const;
  bool HasFields(std::initializer_list<std::string_view> names) const;
  int Count() const;

  /// The fallback is for what is absent. A value of another kind reads as 0, "" or false.
  Value GetNumber(Value fallback = 0) const;
  bool b(bool fallback = false) const;
  /// The text in its JSON form: a line break is still a backslash and an n.
  std::string str(std::string_view fallback = "") const;
  /// The text as a person reads it.
  std::string text() const;

  /// The member's name (none in an array), and where it lies: "playerInfo.king.slots.3".
  std::string key() const;
  std::string path() const;

  FieldIterator<FieldView> begin() const;
  std::default_sentinel_t end() const { return {}; }

  /// JSON text, of at most 100 levels. Elements that are null are left out of a printed array.
  std::string Print(bool pretty = false) const;
  void Print(std::string& appendTo, bool pretty = false) const;
  friend std::ostream& operator<<(std::ostream& out, FieldView field);

  /// An own tree of the other kind. Array elements that are null are left out, as in print.
  BSONObject ToBSONObject() const;
  XSONObject ToXSONObject() const;
  /// The scalar members of an object as texts.
  std::map<std::string, std::string> ToDictionary() const;
  std::size_t GetHashCode() const;

  /// Fields are equal when they print the same.
  friend bool operator==(FieldView a, FieldView b);
  friend bool operator==(FieldView field, std::string_view text);
  friend bool operator==(FieldView field, std::nullptr_t) { return !field; }
  template <Arithmetic T>
  friend bool operator==(FieldView field, T number) {
    if constexpr (std::same_as<T, bool>)
      return field.b() == number;
    else
      return (field <=> number) == 0;
  }
  template <Arithmetic T>
  friend auto operator<=>(FieldView field, T number) {
    if constexpr (std::integral<T>)
      return field.GetNumber() <=> whole<Value>(+number);
    else
      return static_cast<double>(field.GetNumber()) <=> static_cast<double>(number);
  }

 protected:
  friend class DataTree;
  friend class Field;
  friend class FieldContent;
  friend class FieldSlot;
  friend class PrintAsync;
  template <class F>
  friend class FieldIterator;

  FieldView(const datatree::Node* there, std::uint32_t itsGeneration)
      : node(there), generation(itsGeneration) {}
  explicit FieldView(const datatree::Node& there);
  bool alive() const;
  const datatree::Node* find(std::string_view name) const;
  const datatree::Node* element(Value index) const;

  // Of a missing field: the last thing that was there on the way to it. Its generation then never fits.
  const datatree::Node* node = &datatree::nothing;
  std::uint32_t generation = 0;
};

/// A field that can be changed. A change marks the section of the player's data that it lies in.
class Field : public FieldView {
 public:
  Field() = default;
  Field(const Field&) = default;
  Field(DataTree& tree);
  Field(const DataTree&) = delete;  // a FieldView is what a constant tree gives
  Field& operator=(const Field&) = default;

  using FieldView::operator[];
  using FieldView::at;
  FieldSlot operator[](std::string_view name);
  FieldSlot operator[](Value index);
  Field at(std::string_view name);
  FieldIterator<Field> begin();
  using FieldView::begin;

  /// Replaces the whole field, or removes it if the new content is nothing (a field that is not there).
  /// `tree["name"] = ...` does the same, and adds the member if it is new.
  void Set(const FieldContent& content);
  void SetNumber(Value number);
  /// Never falls below 0.
  void IncNumber(Value difference);

  /// Sets a member, or adds it. What is not an object becomes one.
  void SetField(std::string_view name, const FieldContent& content);
  /// Adds a member; one that is there stays as it is.
  void AddField(std::string_view name, const FieldContent& content);
  void RemoveField(std::string_view name);

  /// Appends to an array. What is not an array becomes one.
  void Add(const FieldContent& content);
  /// Removes the first element that equals `content`, or the one at a position.
  void Remove(const FieldContent& content);
  void RemoveAt(Value index);

  void Clear();
  /// Brings in the members of `other`, level by level; arrays only if they are no longer than the own one.
  void Merge(FieldView other);
  /// Appends the members or elements of `other`, and becomes what `other` is.
  void Absorb(FieldView other);
  void AbsorbArray(FieldView other);
  /// Becomes its own printed text.
  void Bake();

 private:
  friend class DataTree;
  friend class FieldSlot;
  template <class F>
  friend class FieldIterator;
  using FieldView::FieldView;

  datatree::Node& writable() const;
  void become(Type container);
  void append(const FieldContent& content, std::string_view name = {});
  void remove(const datatree::Node* child);
};

/// What `tree["name"]` gives: a field that can also be assigned to, even if the member is new.
class FieldSlot : public Field {
 public:
  void operator=(const FieldSlot& other) &&;
  void operator=(const FieldContent& content) &&;

 private:
  friend class Field;
  FieldSlot(Field field, std::string_view itsName) : Field(field), name(itsName) {}
  FieldSlot(const FieldSlot&) = default;
  std::string_view name;  // lives as long as the expression in which the slot was made
};

/// Whatever can be put into a tree: a number (rounded), true or false, a text, nullptr, a copy of a field.
class FieldContent {
 public:
  FieldContent(std::nullptr_t) {}
  FieldContent(FieldView field);

  template <Arithmetic T>
  FieldContent(T value) : type(std::same_as<T, bool> ? FieldView::Type::Bool : FieldView::Type::Number) {
    if constexpr (std::floating_point<T>)
      number = roundEven(value);
    else
      number = whole<Value>(+value);
  }

  /// What is not valid between JSON quotes is brought into that form.
  template <class T>
  requires std::convertible_to<const T&, std::string_view> FieldContent(const T& characters)
      : type(FieldView::Type::String), text(characters) {}

  /// JSON text that is printed as it stands.
  static FieldContent baked(std::string_view json);

 private:
  friend class Field;
  void fill(datatree::Node& node) const;

  FieldView::Type type = FieldView::Type::Null;
  Value number = 0;
  std::string_view text;
  FieldView copied;
  bool there = true;
};

/// Steps through the members or elements, which may change meanwhile.
template <class F>
class FieldIterator {
 public:
  using value_type = F;
  using difference_type = std::ptrdiff_t;

  FieldIterator() = default;
  explicit FieldIterator(F itsContainer) : container(itsContainer) {}
  F operator*() const {
    const datatree::Node* node = container.element(position);
    return node ? F(*node) : F();
  }
  FieldIterator& operator++() { return ++position, *this; }
  void operator++(int) { ++position; }
  bool operator==(std::default_sentinel_t) const { return position >= container.Count(); }

 private:
  F container;
  Value position = 0;
};

inline FieldIterator<FieldView> FieldView::begin() const { return FieldIterator<FieldView>(*this); }
inline FieldIterator<Field> Field::begin() { return FieldIterator<Field>(*this); }

// for (auto [name, member] : object)
template <class F>
concept AnyField = std::same_as<F, FieldView> || std::same_as<F, Field>;
template <AnyField F>
struct std::tuple_size<F> : std::integral_constant<std::size_t, 2> {};
template <std::size_t I, AnyField F>
struct std::tuple_element<I, F> : std::conditional<I == 0, std::string, F> {};
template <std::size_t I, AnyField F>
std::tuple_element_t<I, F> get(F field) {
  if constexpr (I == 0)
    return field.key();
  else
    return field;
}
