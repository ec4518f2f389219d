/*
 * Builds and takes apart the frames that travel between client and server. A frame is four bytes
 * of length and a body: a clear JSON part, a delimiter, then nothing, a file, or a JSON part that
 * is zipped and encrypted. Chat messages are zipped whole, without clear part or delimiter. Sizes
 * are checked on the way out and on the way in, and what breaks a rule throws.
 */
#include "net/Frames.h"

#include "storage/Packing.h"

namespace {

constexpr std::string_view kDelimiter = "\x0f\x0f\x0f\x0f\x0f\x0f\x0f\x0f";

// Tabs and line breaks do not travel, nor does a backslash before one: it would escape what comes next.
void removeBreaks(std::string& json) {
  constexpr std::string_view kBreaks = "\t\n";
  size_t to = json.find_first_of(kBreaks);
  if (to == std::string::npos) return;
  std::string_view rest = json;
  std::string kept;
  // A backslash is taken together with the character after it. So the second one of an escaped
  // backslash isn't mistaken for the start of another escape, and an escape such as \n, written as
  // two characters, is kept.
  for (size_t at = 0; at < rest.size(); ++at) {
    bool escape = rest[at] == '\\' && at + 1 < rest.size();
    char last = rest[at + escape];
    if (kBreaks.find(last) == std::string_view::npos) kept.append(rest, at, 1u + escape);
    at += escape;
  }
  json = std::move(kept);
}

std::string printed(FieldView tree) {
  std::string json = tree.Print();
  removeBreaks(json);
  return json;
}

std::string clearPart(FieldView naked) {
  std::string json = printed(naked).append(kDelimiter);
  // The limit includes the delimiter, since split looks for it within that many bytes.
  if (json.size() > kLargestClear)
    throw FrameError("a clear part of " + std::to_string(json.size()) + " characters is too large");
  return json;
}

std::string join(std::initializer_list<std::string_view> parts) {
  size_t length = 0;
  for (std::string_view part : parts) length += part.size();
  if (length > kLargestBody) throw FrameError("a frame of " + std::to_string(length) + " bytes is too large");
  std::string frame;
  frame.reserve(4 + length);
  // The length does not count its own four bytes: a body of 300 bytes begins with 0, 0, 1, 44.
  for (int shift : {24, 16, 8, 0}) frame += static_cast<char>(length >> shift);
  for (std::string_view part : parts) frame += part;
  return frame;
}

struct Parts {
  std::string_view naked, secret;
};

// Both parts are views into the body, which has to outlive them.
Parts split(std::string_view body) {
  size_t end = body.substr(0, kLargestClear).find(kDelimiter);
  if (end == std::string_view::npos) throw FrameError("a frame without a delimiter");
  return {body.substr(0, end), body.substr(end + kDelimiter.size())};
}

BSONObject read(std::string_view json) {
  BSONObject tree(json, -2, false, true);
  if (!tree.IsObject()) throw FrameError("a part of a frame is no JSON object");
  return tree;
}

// Undoes encodeFrame in reverse order: decrypt, unzip, parse. The limit holds for the unzipped
// text, because a short secret can unfold into a very long one. Too much text throws
// FrameTooLarge, so that callers can tell it from a damaged frame.
BSONObject open(std::string_view secret, std::string_view sessionKey, size_t largest) {
  auto zipped = packing::decrypt(secret, sessionKey);
  if (!zipped) throw FrameError("the secret part does not open under the session key");
  bool isLarger = false;
  auto json = packing::unzip(*zipped, largest, &isLarger);
  if (isLarger) throw FrameTooLarge("a secret part is too large");
  if (!json) throw FrameError("the secret part can't be unzipped");
  return read(*json);
}

// A history may be of another size than a single message, so the limit depends on the type.
void checkSize(FieldView message, size_t size) {
  if (size > (message["Type"] == "MsgHistory" ? kLargestHistory : kLargestMessage))
    throw FrameError("a message of " + std::to_string(size) + " characters is too large");
}

}  // namespace

std::string encodeFrame(FieldView naked) { return join({clearPart(naked)}); }

std::string encodeFrame(FieldView naked, FieldView secret, std::string_view sessionKey) {
  std::string json = printed(secret);
  if (json.size() > kLargestText)
    throw FrameTooLarge("a secret part of " + std::to_string(json.size()) + " characters is too large");
  // Zipped before it is encrypted, as encrypted bytes hardly shrink. The temporary strings live
  // until join has copied them.
  return join({clearPart(naked), packing::encrypt(packing::zip(json), sessionKey)});
}

std::string encodeFileFrame(FieldView naked, std::string_view file) { return join({clearPart(naked), file}); }

std::string encodeChat(FieldView message) {
  std::string json = printed(message);
  checkSize(message, json.size());
  return join({packing::zip(json)});
}

BSONObject decodeChat(std::string_view body, size_t largest) {
  auto json = packing::unzip(body, largest);
  if (!json) throw FrameError("a message can't be unzipped");
  BSONObject message = read(*json);
  // The type is known once the message is parsed, so until then largest is the bound that holds.
  checkSize(message, json->size());
  return message;
}

// Works on a body that is still incomplete, which lets FrameReader judge a long frame before the
// rest has come.
bool hasNakedPart(std::string_view begunBody) {
  return begunBody.substr(0, kLargestClear).find(kDelimiter) != std::string_view::npos;
}

BSONObject nakedPart(std::string_view body) { return read(split(body).naked); }

BSONObject secretPart(std::string_view body, std::string_view sessionKey, size_t largest) {
  return open(split(body).secret, sessionKey, largest);
}

ResponseData decodeResponse(std::string_view body, std::string_view sessionKey) {
  auto [naked, secret] = split(body);
  ResponseData response{.naked = read(naked)};
  std::string stage = response.naked["c"].text();
  // Replies of other stages are returned with their clear part alone, and what follows the
  // delimiter is not looked at.
  if (stage != "sandbird" && stage != "bluebird" && stage != "valor") return response;
  // A field "b" in the clear part means that the rest is a plain file; otherwise it is opened with
  // the session key.
  if (response.naked.HasField("b"))
    response.file = secret;
  else
    response.secret = open(secret, sessionKey, kLargestText);
  return response;
}
