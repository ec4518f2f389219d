/*
 * Checks that accents go while Hangul, Han, Cyrillic, empty text and a byte that is not UTF-8 come
 * through unchanged.
 */
#include "engine/RemoveDiacritics.h"

#include <gtest/gtest.h>

TEST(RemoveDiacritics, KeepsEverythingButAccents) {
  EXPECT_EQ(RemoveDiacritics("Québec, São Paulo, Việt Nam"), "Quebec, Sao Paulo, Viet Nam");
  EXPECT_EQ(RemoveDiacritics("한국 東京 Москва"), "한국 東京 Москва");
  EXPECT_EQ(RemoveDiacritics("हिन्दी"), "हिनदी");  // vowel signs that take space stay
  EXPECT_EQ(RemoveDiacritics(""), "");
  EXPECT_EQ(RemoveDiacritics("\xff"), "\xff");
}
