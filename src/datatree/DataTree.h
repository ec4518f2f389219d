// A tree of JSON text that owns all its fields. It is a value: copying copies everything, moving costs
// nothing, and no two trees share anything, so that a job can have one of its own.
//
//   BSONObject body{{"uuid", uuid}, {"units", db["units"]}};
//   BSONObject answer(text);
#pragma once

#include <memory>
#include <utility>

#include "datatree/Field.h"

namespace datatree {
class Root;
}

class DataTree : public Field {
 public:
  /// JSON null, which becomes an object or an array with the first thing that is put into it.
  DataTree();
  explicit DataTree(Type type);
  DataTree(std::initializer_list<std::pair<std::string_view, FieldContent>> members);
  static DataTree obj() { return DataTree(Type::Object); }
  static DataTree arr(std::initializer_list<FieldContent> elements = {});

  /// Reads JSON text, and is lenient: what it can't make out becomes null or is left out. It throws for a
  /// number beyond 64 bits and for more than 100 levels. Levels below `maxDepth` are left out or kept as text
  /// (-2: all are read). Strict means that only an object or an array will do.
  explicit DataTree(std::string_view json, int maxDepth = -2, bool storeExcessLevels = false,
                    bool strict = false);

  DataTree(FieldView copied);
  DataTree(const DataTree& other);
  /// What was moved away reads as nothing.
  DataTree(DataTree&& other) noexcept;
  DataTree& operator=(const DataTree& other);
  DataTree& operator=(DataTree&& other) noexcept;
  ~DataTree();

 protected:
  friend class FieldView;
  DataTree(FieldView copied, bool asPrinted);
  void pointToRoot();
  std::unique_ptr<datatree::Root> root;
};
