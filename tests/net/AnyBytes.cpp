/*
 * Feeds arbitrary bytes to the frame reader and to the decoders of replies and chat, chosen by the
 * first byte modulo 7. A std::runtime_error counts as a proper refusal and ends here, while the
 * std::logic_error of require reaches the caller as a finding. Some choices encrypt or zip the
 * bytes first, so that they get past the outer layers to the code behind.
 */
#include "tests/net/AnyBytes.h"

#include "net/FrameReader.h"
#include "net/Frames.h"
#include "storage/Packing.h"

namespace {

constexpr std::string_view kKey = "PALISADEPALISADE";

void require(bool condition, const char* what) {
  if (!condition) throw std::logic_error(what);
}

// The bodies in a stream that comes in pieces of these sizes, in turn, up to what can't be read.
std::string bodies(std::string_view stream, std::initializer_list<size_t> sizes) {
  FrameReader reader;
  std::string all;
  try {
    // A size of 0 would never end this loop; rest.size() is 0 only for an empty stream, and then
    // it doesn't begin.
    for (auto size = sizes.begin(); !stream.empty(); ++size) {
      if (size == sizes.end()) size = sizes.begin();
      reader.add(stream.substr(0, *size));
      stream.remove_prefix(std::min(stream.size(), *size));
      while (auto body = reader.next()) all += *body + "|";
    }
  } catch (const FrameError&) {
    // Marks where the reader gave up, so a refusal must come after the same bodies however the
    // stream is cut.
    all += "!";
  }
  return all;
}

// What was read can be sent on, and arrives as it is.
void takeReply(std::string_view body) {
  ResponseData reply = decodeResponse(body, kKey);
  if (!reply.secret) return;
  auto sendOn = [](const ResponseData& one) {
    return decodeResponse(encodeFrame(one.naked, one.secret, kKey).substr(4), kKey);
  };
  // Two trips are compared with each other, since the first may still change the text, as by
  // dropping line breaks.
  ResponseData arrived = sendOn(reply), again = sendOn(arrived);
  require(arrived.naked == again.naked && arrived.secret == again.secret, "a reply changes on its way");
}

std::string replyWith(std::string_view secret) {
  return R"({"c":"bluebird"})" + std::string(8, '\x0f') + std::string(secret);
}

}  // namespace

void takeAnyBytes(std::string_view input) try {
  if (input.empty()) return;
  std::string_view rest = input.substr(1);
  switch (input[0] % 7) {
    case 0:
      require(bodies(rest, {rest.size()}) == bodies(rest, {1, 2, 3, 5, 8, 1000}),
              "pieces give something else");
      return;
    case 1:
      return takeReply(rest);
    case 2:
      nakedPart(rest);
      secretPart(rest, kKey);
      return;
    case 3:
      return takeReply(replyWith(packing::encrypt(rest, kKey)));
    case 4:
      return takeReply(replyWith(packing::encrypt(packing::zip(rest), kKey)));
    case 5:
      decodeChat(rest);
      return;
    case 6:
      decodeChat(packing::zip(rest));
      return;
  }
} catch (const std::runtime_error&) {
  // It makes no sense, and is refused.
}
