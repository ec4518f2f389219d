/*
 * Checks how the database remembers which of its sections were changed and so have to be written.
 * Each section bears two marks, which a change sets together and which can be taken away
 * separately. Changes to player data mark their section by themselves at whatever depth they
 * happen, while the server's tables are marked only by name.
 */
#include "datatree/XSONObject.h"

#include <gtest/gtest.h>

namespace {

// Lists the marked sections in the order of kSections, with blanks between them, and expects both
// marks of each section to agree.
std::string marked(const XSONObject& db) {
  std::string names;
  for (const Section& section : kSections) {
    EXPECT_EQ(db.isWritable(section.name), db.isSourceWritable(section.name));
    if (db.isWritable(section.name)) names.append(names.empty() ? "" : " ").append(section.name);
  }
  return names;
}

TEST(XSONObject, MarksTheSectionOfEachChange) {
  // Assigning from one section to another marks only the target. A path that starts with "$."
  // marks the section it leads into if that holds player data; one with a bare dot in front, or an
  // empty one, marks nothing.
  struct {
    std::function<void(XSONObject&)> change;
    const char* sections;
  } cases[] = {
      {[](XSONObject& db) { db["playerInfo"]["king"]["lv"].IncNumber(1); }, "playerInfo"},
      {[](XSONObject& db) { db["playerInfo"]["king"]["lv"] = 7; }, "playerInfo"},
      {[](XSONObject& db) { db["playerInfo"].RemoveField("king"); }, "playerInfo"},
      {[](XSONObject& db) { db["playerInfo"]["king"].Clear(); }, "playerInfo"},
      {[](XSONObject& db) { db["items"]["list"].Add(3); }, "items"},
      {[](XSONObject& db) { db["items"]["list"].RemoveAt(0); }, "items"},
      {[](XSONObject& db) { db["units"] = db["playerInfo"]["king"]; }, "units"},
      {[](XSONObject& db) { db["buff"] = 1; }, "buff"},
      {[](XSONObject& db) { db.RemoveField("items"); }, "items"},
      {[](XSONObject& db) {
         // Each section that the loop hands out still knows its name, so all three get marked.
         for (Field section : db) section["seen"] = true;
       },
       "playerInfo units items"},
      {[](XSONObject& db) {  // filled first, attached later, changed again after that
         db["tasks"] = XSONObject(R"({"day":{"a":1}})");
         db.initWriteSignals();
         // The content came from another tree, but a change deep inside it must still reach the
         // mark of its new section.
         db["tasks"]["day"]["a"] = 2;
       },
       "tasks"},
      // Tables of the server are marked by name only.
      {[](XSONObject& db) { db["Tasks"]["a"] = 2, db["citiesCache"] = 1, db["notASection"] = 1; }, ""},
      {[](XSONObject& db) { db.setWritable("$.Tasks.a", false), db.setWritable("citiesCache", false); }, ""},
      {[](XSONObject& db) { db.setWritable("Tasks", true), db.setWritable("notASection", true); }, "Tasks"},
      {[](XSONObject& db) { db.setWritable("$.playerInfo.king.slotData", false); }, "playerInfo"},
      {[](XSONObject& db) { db.setWritable(".playerInfo.king", true), db.setWritable("", true); }, ""},
      // Nothing is read into being.
      {[](XSONObject& db) {
         // Reading absent names must neither create them nor set a mark.
         db["playerInfo"]["king"]["lv"].GetNumber(), db["units"].Print(), db["buff"]["a"].str();
       },
       ""},
  };
  for (std::size_t i = 0; i < std::size(cases); ++i) {
    XSONObject db(R"({"playerInfo":{"king":{"lv":1}},"units":{},"items":{"list":[1,2]},"Tasks":{"a":1}})");
    // Copied before the change, to show that marks are not shared between a tree and its copy.
    XSONObject other = db;
    cases[i].change(db);
    EXPECT_EQ(marked(db), cases[i].sections) << "case " << i;
    EXPECT_EQ(marked(other), "");
  }
}

TEST(XSONObject, TakesMarksAwayOneByOne) {
  XSONObject db;
  // The tree is empty: marks belong to the names of sections, whether or not these hold anything.
  // The server's Buildings stay unmarked, unlike the player's buildings.
  db.setPlayerDataWritable();
  EXPECT_TRUE(db.isWritable("citiesCache") && db.isWritable("buildings") && !db.isWritable("Buildings"));
  db.setAllWritable();
  EXPECT_TRUE(db.isWritable("Buildings"));
  // Takes away one mark of one section; its source mark stays until the source marks are reset as
  // well.
  db.resetWritable("playerInfo");
  EXPECT_TRUE(!db.isWritable("playerInfo") && db.isSourceWritable("playerInfo") && db.isWritable("units"));
  db.resetAllSourceWritable();
  EXPECT_TRUE(!db.isSourceWritable("units") && db.isWritable("units"));
  db.resetAllWritable();
  EXPECT_EQ(marked(db), "");
}

}  // namespace
