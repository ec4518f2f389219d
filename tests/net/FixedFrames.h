// The frames in tests/net/frames, which were not made by our own code.
#pragma once

#include "std.h"

struct FixedFrame {
  std::string who;  // "client" or "server"
  // For a server's file, secret holds hex digits, otherwise JSON or nothing; bytes is the whole
  // frame, its four length bytes included.
  std::string clear, secret, bytes;

  bool isFile() const { return who == "server" && clear.find("\"b\":1") != std::string::npos; }
  std::string file() const { return fromHex(secret); }

  static std::string fromHex(std::string_view hex) {
    std::string bytes;
    // An odd last digit is left out: "0f1" gives one byte.
    for (size_t i = 0; i + 1 < hex.size(); i += 2)
      bytes += static_cast<char>(std::stoi(std::string(hex.substr(i, 2)), nullptr, 16));
    return bytes;
  }
};

inline std::string readWhole(const std::filesystem::path& name) {
  // An absolute name replaces the folder, by the rule of operator/, so callers can pass either
  // kind.
  std::ifstream in(std::filesystem::path(PALISADE_ROOT "/tests/net") / name, std::ios::binary);
  return {std::istreambuf_iterator(in), {}};
}

inline std::vector<FixedFrame> fixedFrames(const char* file = "frames/frames.txt") {
  std::vector<FixedFrame> frames;
  std::istringstream lines(readWhole(file));
  for (std::string line; std::getline(lines, line);) {
    std::istringstream columns(line);
    FixedFrame frame;
    for (std::string* column : {&frame.who, &frame.clear, &frame.secret, &frame.bytes})
      std::getline(columns, *column, '\t');
    frame.bytes = FixedFrame::fromHex(frame.bytes);
    frames.push_back(std::move(frame));
  }
  // A file that can't be opened reads as empty; without this, tests that loop over the frames
  // would pass having checked nothing.
  if (frames.empty()) throw std::runtime_error("No fixed frames");
  return frames;
}
