// Reads and writes PNG files.
#pragma once

#include "std.h"

struct Bitmap {
  int width = 0, height = 0;
  std::vector<uint8_t> rgba;  // not premultiplied
};

std::optional<Bitmap> readPng(const std::filesystem::path& file);
bool writePng(const std::filesystem::path& file, const Bitmap& bitmap);
