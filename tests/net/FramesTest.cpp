/*
 * Compares our frames with ones made elsewhere, in both directions, and checks what is refused. A
 * frame is a four-byte length and a body; the body is clear JSON, eight bytes 0x0f and perhaps a
 * secret part, which is either zipped and encrypted JSON or a file. Chat bodies are only zipped.
 * FrameReader cuts a stream into bodies, which the decoders take without the length, hence the
 * many substr(4).
 */
#include "net/Frames.h"

#include <gtest/gtest.h>

#include "net/FrameReader.h"
#include "storage/Packing.h"
#include "tests/net/FixedFrames.h"

namespace {

constexpr std::string_view kKey = "PALISADEPALISADE";

std::string withLength(uint32_t length) {
  std::string bytes;
  // Highest byte first: 258 gives 0, 0, 1, 2.
  for (int shift : {24, 16, 8, 0}) bytes += static_cast<char>(length >> shift);
  return bytes;
}

// A frame whose secret part is this, however it is packed.
std::string bodyWith(std::string_view secret) {
  return R"({"c":"bluebird"})" + std::string(8, '\x0f') + std::string(secret);
}

TEST(Frames, AreThoseThatOthersMake) {
  for (const FixedFrame& frame : fixedFrames()) {
    SCOPED_TRACE(frame.clear + frame.secret);
    BSONObject naked(frame.clear);
    std::string body = frame.bytes.substr(4);
    EXPECT_EQ(nakedPart(body), naked);
    // The text has to match too, so the order of the fields must survive the reading.
    EXPECT_EQ(nakedPart(body).Print(), frame.clear);

    std::string ours;
    if (frame.secret.empty()) {
      ours = encodeFrame(naked);
      EXPECT_EQ(ours, frame.bytes);
    } else if (frame.isFile()) {
      ours = encodeFileFrame(naked, frame.file());
      EXPECT_EQ(ours, frame.bytes);
      EXPECT_EQ(decodeResponse(body, kKey).file, frame.file());
    } else {
      EXPECT_EQ(secretPart(body, kKey).Print(), frame.secret);
      ours = encodeFrame(naked, BSONObject(frame.secret), kKey);
      // Where the secret part begins: 4 bytes of length, the JSON and the delimiter's 8. Zipped
      // and encrypted bytes can differ and still be right, so only what lies before them is
      // compared as bytes, and the rest by what it unpacks to.
      size_t clear = 4 + frame.clear.size() + 8;
      EXPECT_EQ(ours.substr(4, clear - 4), frame.bytes.substr(4, clear - 4));
      EXPECT_EQ(packing::unzip(packing::decrypt(ours.substr(clear), kKey).value()), frame.secret);
    }
    EXPECT_EQ(ours.substr(0, 4), withLength(static_cast<uint32_t>(ours.size()) - 4));
    if (frame.who == "server" && !frame.isFile()) {
      EXPECT_EQ(decodeResponse(body, kKey).secret, BSONObject(frame.secret));
    }
  }
}

TEST(Frames, OfTheChatAreThoseThatOthersMake) {
  for (const FixedFrame& frame : fixedFrames("frames/chat.txt")) {
    EXPECT_EQ(decodeChat(frame.bytes.substr(4)).Print(), frame.clear);
    std::string ours = encodeChat(BSONObject(frame.clear));
    EXPECT_EQ(ours.substr(0, 4), withLength(static_cast<uint32_t>(ours.size()) - 4));
    EXPECT_EQ(packing::unzip(ours.substr(4)), frame.clear);
  }
}

TEST(Frames, LineBreaksDoNotTravel) {
  // As they can stand in what another player's client has sent.
  BSONObject secret("{\"a\":\"one\ttwo\nthree\",\"b\":\"four\\\n\",\"c\":\"five\\\\\n\"}");
  // The tab goes too. A single backslash before a line break goes with it, but two are one escaped
  // backslash, which stays.
  std::string body = encodeFrame(BSONObject{{"c", "bluebird"}}, secret, kKey).substr(4);
  EXPECT_EQ(secretPart(body, kKey).Print(), R"({"a":"onetwothree","b":"four","c":"five\\"})");
}

TEST(Frames, WhatMakesNoSenseIsRefused) {
  auto sealed = [](std::string_view json) { return packing::encrypt(packing::zip(json), kKey); };
  // Accepted as it is, so the bodies below are refused for their own defects.
  std::string good = sealed(R"({"request":"success"})");
  EXPECT_EQ(decodeResponse(bodyWith(good), kKey).secret["request"], "success");

  for (const std::string& body : std::vector<std::string>{
           "",
           R"({"c":"bluebird"})",
           "rubbish" + std::string(8, '\x0f'),
           "[1]" + std::string(8, '\x0f'),
           bodyWith(""),
           bodyWith(good.substr(1)),
           bodyWith(packing::encrypt(packing::zip("{}"), "ANOTHERKEYANOTHE")),
           bodyWith(packing::encrypt("no gzip", kKey)),
           bodyWith(sealed("rubbish")),
           bodyWith(sealed("[]")),
           bodyWith(sealed("{\"a\":" + std::string(100000, '['))),
           bodyWith(sealed("{\"a\":\"" + std::string(kLargestText, 'x') + "\"}")),
       })
    EXPECT_THROW(decodeResponse(body, kKey), std::runtime_error) << body.substr(0, 40);

  // The JSON around the text adds 8 characters, which puts it over the limit.
  BSONObject large{{"a", std::string(kLargestText, 'x')}};
  EXPECT_THROW(encodeFrame(BSONObject{{"c", "bluebird"}}, large, kKey), FrameError);
  EXPECT_THROW(encodeFileFrame(BSONObject{{"c", "bluebird"}}, std::string(kLargestBody, 'x')), FrameError);
}

TEST(FrameReader, CutsWhateverPiecesCome) {
  std::string stream, all;
  for (const FixedFrame& frame : fixedFrames()) {
    stream += frame.bytes;
    all += frame.bytes.substr(4) + "|";
  }
  // Pieces of 1 and 3 split even the length; the last size brings all frames at once, so next has
  // to be called until it gives nothing.
  for (size_t size : {size_t{1}, size_t{3}, size_t{1024}, stream.size()}) {
    FrameReader reader;
    std::string bodies;
    for (size_t at = 0; at < stream.size(); at += size) {
      reader.add(std::string_view(stream).substr(at, size));
      while (auto body = reader.next()) bodies += *body + "|";
    }
    EXPECT_EQ(bodies, all) << size;
  }
}

TEST(FrameReader, RefusesLengthsThatNoFrameHas) {
  // A body of 7 has no room for the delimiter's 8 bytes, and 0xffffffff would be -1 as a signed
  // number. Only the length is added, so the refusal doesn't wait for a body.
  for (uint32_t length : {0u, 7u, (32u << 20) + 1, 0x7fffffffu, 0xffffffffu}) {
    FrameReader reader;
    reader.add(withLength(length));
    EXPECT_THROW(reader.next(), FrameError) << length;
  }
}

}  // namespace
