/*
 * Reads and writes PNG files with libpng's simplified interface, always as four bytes a pixel:
 * red, green, blue, alpha. Failure is an empty result or false.
 */
#include "engine/Png.h"

#include <png.h>

std::optional<Bitmap> readPng(const std::filesystem::path& file) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  if (!png_image_begin_read_from_file(&image, file.c_str())) return {};
  // Set only now, because the call before fills in the file's own format; finishing the read
  // converts to this one.
  image.format = PNG_FORMAT_RGBA;
  Bitmap bitmap{static_cast<int>(image.width), static_cast<int>(image.height), {}};
  bitmap.rgba.resize(PNG_IMAGE_SIZE(image));
  if (!png_image_finish_read(&image, nullptr, bitmap.rgba.data(), 0, nullptr)) return {};
  return bitmap;
}

bool writePng(const std::filesystem::path& file, const Bitmap& bitmap) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  image.width = static_cast<png_uint_32>(bitmap.width);
  image.height = static_cast<png_uint_32>(bitmap.height);
  image.format = PNG_FORMAT_RGBA;
  image.flags = PNG_IMAGE_FLAG_FAST;
  return png_image_write_to_file(&image, file.c_str(), 0, bitmap.rgba.data(), 0, nullptr) != 0;
}
