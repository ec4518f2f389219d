/*
 * Checks the packing functions against values made by other tools, then packs and unpacks texts of
 * many lengths. Damaged input must give nullopt, while a key of the wrong length throws.
 */
#include "storage/Packing.h"

#include <gtest/gtest.h>

namespace {

TEST(Packing, GivesWhatOthersGive) {
  // From: printf ... | openssl enc -aes-128-ecb -K 50414c495341444550414c4953414445 -a; md5sum
  EXPECT_EQ(packing::toBase64(packing::encrypt("palisade", "PALISADEPALISADE")), "Tr7SsFYka00GFifo0nXrCg==");
  EXPECT_EQ(packing::md5("palisade"), "2d99efd6ff2374e5cae0c64a44825b90");
}

TEST(Packing, ComesBackWhole) {
  std::string text;
  // Lengths 0 to 69 pass several 16-byte block ends and leave each remainder of three for Base64.
  // The bytes begin with a zero and go beyond ASCII.
  for (int i = 0; i < 70; ++i) {
    EXPECT_EQ(packing::decrypt(packing::encrypt(text, "PALISADEPALISADE"), "PALISADEPALISADE"), text);
    EXPECT_EQ(packing::unzip(packing::zip(text)), text);
    EXPECT_EQ(packing::fromBase64(packing::toBase64(text)), text);
    text += static_cast<char>(i * 37);
  }
  std::string large(3 << 20, 'x');
  EXPECT_EQ(packing::unzip(packing::zip(large)), large);
}

TEST(Packing, WhatIsDamagedGivesNothing) {
  std::string cipher = packing::encrypt("sixteen letters and more", "PALISADEPALISADE");
  EXPECT_EQ(packing::decrypt(cipher, "ANOTHERKEY123456"), std::nullopt);
  // The 24 letters are padded to 32 bytes; 31 are no whole number of blocks.
  EXPECT_EQ(packing::decrypt(cipher.substr(1), "PALISADEPALISADE"), std::nullopt);
  EXPECT_EQ(packing::decrypt("", "PALISADEPALISADE"), std::nullopt);
  EXPECT_THROW(packing::encrypt("text", "short"), std::invalid_argument);

  std::string zipped = packing::zip(std::string(100000, 'x'));
  EXPECT_EQ(packing::unzip(zipped.substr(0, zipped.size() - 4)), std::nullopt);
  // One byte less than the text needs.
  EXPECT_EQ(packing::unzip(zipped, 99999), std::nullopt);
  EXPECT_EQ(packing::unzip("no gzip"), std::nullopt);
  EXPECT_EQ(packing::fromBase64("ab!="), std::nullopt);
  EXPECT_EQ(packing::fromBase64("abc"), std::nullopt);
}

}  // namespace
