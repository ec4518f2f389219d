/*
 * Prepares two pictures and a name without a file, then deletes the folder, so what is found
 * afterwards must have been read before.
 */
#include "engine/Pictures.h"

#include "engine/Png.h"
#include "tests/shared/TestPlatform.h"

TEST(PictureThreads, WhatWasReadAheadIsThereWhenItIsShown) {
  TestPlatform p;
  TestFolder folder;
  for (const char* file : {"land.png", "sea.png"}) writePng(folder / file, {1, 1, {9, 9, 9, 255}});
  Pictures pictures(folder.path, p.log);
  for (const char* name : {"land", "sea", "none of them"}) p.game.start(pictures.prepare(name));
  const auto* sea = pictures.find("sea");  // it is shown before the job has ended
  Hand(p).settle();
  // From here on a picture that was not kept could not be loaded again.
  std::filesystem::remove_all(folder.path);
  EXPECT_TRUE(pictures.find("land"));
  EXPECT_EQ(pictures.find("sea"), sea);
  // The name without a file accounts for the one line.
  EXPECT_EQ(p.log.lines().size(), 1u) << p.errors();
}
