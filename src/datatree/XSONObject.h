// The player's data and the tables of the server. Each change marks the section that it lies in, so that only
// changed sections are written. A section has two marks: one for its file and the plain copy beside it, and one
// that nothing reads.
#pragma once

#include "datatree/BSONObject.h"
#include "datatree/Sections.h"

class XSONObject : public DataTree {
 public:
  using DataTree::DataTree;
  XSONObject(DataTree&& other) : DataTree(std::move(other)) {}

  /// The section's name in a path such as "$.playerInfo.king".
  static std::string_view getKey(std::string_view path);

  /// Sections are named by themselves or by a path in them. Unforced marks leave out the tables of the
  /// server.
  void setWritable(std::string_view section, bool forceUpdate);
  void setAllWritable();
  void setPlayerDataWritable();
  bool isWritable(std::string_view section) const;
  bool isSourceWritable(std::string_view section) const;
  void resetWritable(std::string_view section);
  void resetSourceWritable(std::string_view section);
  void resetAllWritable();
  void resetAllSourceWritable();
  /// Takes away all marks.
  void initWriteSignals();

 private:
  datatree::Root& marks() const;
};
