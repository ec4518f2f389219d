// The bytes in which client and server talk:
//
//   length         4 bytes, the most significant first: how many follow
//   clear part     JSON text; its member "c" names the stage
//   delimiter      eight bytes 0F
//   secret part    JSON text, zipped, then encrypted under the session key. A file travels as it is.
//
// A body is what follows the length, as FrameReader gives it. These functions are pure, and serve both sides.
// They throw for what can't be read, and for what would be too large to be read.
#pragma once

#include "datatree/BSONObject.h"

struct FrameError : std::runtime_error {
  using std::runtime_error::runtime_error;
};
// A secret part that is too large would be so again, however often somebody asks.
struct FrameTooLarge : FrameError {
  using FrameError::FrameError;
};

inline constexpr size_t kSmallestBody = 8, kLargestBody = 32 << 20;
inline constexpr size_t kLargestClear = 64
                                        << 10;   // with the delimiter: an announcement in nine languages fits
inline constexpr size_t kLargestText = 8 << 20;  // of a secret part, unzipped
// All that a channel of the chat remembers, and one message in it.
inline constexpr size_t kLargestHistory = 1 << 20, kLargestMessage = 16 << 10;

std::string encodeFrame(FieldView naked);
std::string encodeFrame(FieldView naked, FieldView secret, std::string_view sessionKey);
std::string encodeFileFrame(FieldView naked, std::string_view file);

// On the connections of the chat the body is a zipped JSON object, and nothing is encrypted.
std::string encodeChat(FieldView message);
BSONObject decodeChat(std::string_view body, size_t largest = kLargestHistory);

// The server reads the clear part first: it tells whose key opens the rest. That part can be read as soon as
// it is there.
bool hasNakedPart(std::string_view begunBody);
BSONObject nakedPart(std::string_view body);
BSONObject secretPart(std::string_view body, std::string_view sessionKey, size_t largest = kLargestText);

// A reply, read as its stage says. What it does not have is null, or empty.
struct ResponseData {
  BSONObject naked, secret;
  std::string file;
};
ResponseData decodeResponse(std::string_view body, std::string_view sessionKey);
