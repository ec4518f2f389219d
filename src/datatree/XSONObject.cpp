/*
 * Keeps one bit for each section in the two masks of the root. A name or path is cut down to its
 * section by getKey() and turned into a bit, which is then set, asked for or cleared. All masks
 * are reached through marks(), which throws if there is no root.
 */
#include "datatree/XSONObject.h"

#include "datatree/Node.h"

using datatree::sectionBit;
using datatree::sectionBits;

std::string_view XSONObject::getKey(std::string_view path) {
  while (path.starts_with("$.")) path.remove_prefix(2);
  // "$.playerInfo.king" gives "playerInfo"; without a dot the whole rest is taken.
  return path.substr(0, path.find('.'));
}

datatree::Root& XSONObject::marks() const {
  if (!root) throw DataTreeError("the tree was moved away");
  return *root;
}

void XSONObject::setWritable(std::string_view section, bool forceUpdate) {
  std::uint32_t bit = sectionBit(getKey(section));
  // Unforced, the bit may become 0, and then nothing is marked.
  marks().mark(forceUpdate ? bit : bit & sectionBits(&Section::markedByChanges));
}
void XSONObject::setAllWritable() { marks().mark((1u << kSections.size()) - 1); }
void XSONObject::setPlayerDataWritable() { marks().mark(sectionBits(&Section::playerData)); }

bool XSONObject::isWritable(std::string_view section) const {
  return marks().writable & sectionBit(getKey(section));
}
bool XSONObject::isSourceWritable(std::string_view section) const {
  return marks().sourceWritable & sectionBit(getKey(section));
}

void XSONObject::resetWritable(std::string_view section) { marks().writable &= ~sectionBit(getKey(section)); }
void XSONObject::resetSourceWritable(std::string_view section) {
  marks().sourceWritable &= ~sectionBit(getKey(section));
}
void XSONObject::resetAllWritable() { marks().writable = 0; }
void XSONObject::resetAllSourceWritable() { marks().sourceWritable = 0; }
void XSONObject::initWriteSignals() {
  resetAllWritable();
  resetAllSourceWritable();
}
