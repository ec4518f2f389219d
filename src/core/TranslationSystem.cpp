/*
 * Gets translations from a web service and remembers them. translated() looks in known_; for a
 * text that isn't there it starts a routine and meanwhile returns the text itself. The routine
 * runs translate(), which needs a token from renewToken() before it can send the text. A failure
 * at either step gives no translation, and the text stays as written until a later attempt.
 */
#include "core/TranslationSystem.h"

#include "core/StartOptions.h"
#include "engine/Platform.h"
#include "engine/Utf8.h"
#include "net/Web.h"
#include "storage/LngManager.h"
#include "storage/LocalAccounts.h"

namespace {

constexpr double kTokenLife = 540, kNextAttempt = 60;  // seconds
constexpr size_t kMostKnown = 500;

// They come in an element of XML.
std::string wordsOf(std::string_view answer) {
  std::string words;
  while (!answer.empty()) {
    // Takes what stands before a tag and drops the tag: "<b>Hello</b>" leaves "Hello". A "<" that
    // is never closed is kept as text with all that follows.
    const size_t tag = answer.find('<'), end = answer.find('>', std::min(tag, answer.size()));
    words += answer.substr(0, end == std::string_view::npos ? end : tag);
    answer.remove_prefix(end == std::string_view::npos ? answer.size() : end + 1);
  }
  // "&amp;" must come last: done first, it would turn "&amp;lt;" into "&lt;" and then into "<",
  // though the writer meant "&lt;".
  for (auto [mark, letter] : std::initializer_list<std::pair<const char*, const char*>>{
           {"&lt;", "<"}, {"&gt;", ">"}, {"&quot;", "\""}, {"&apos;", "'"}, {"&amp;", "&"}})
    words = replaceAll(std::move(words), mark, letter);
  return words;
}

}  // namespace

// The server gives it; the device keeps it out of sight.
std::string TranslationSystem::clientKey() const {
  std::string stored = i_.platform.preferences.text("translationKey");
  // A stored key that can't be opened counts as no key.
  return stored.empty() ? "" : i_.localAccounts.passwords.open(stored).value_or("");
}

RoutineOf<bool> TranslationSystem::renewToken() {
  // One request serves all who wait: they take over its result, good or bad, and don't ask again
  // themselves.
  if (renewing_ > 0) {  // for another message
    co_await until([this] { return renewing_ == 0; });
    co_return !token_.empty();
  }
  double now = i_.platform.clock.seconds();
  if (!token_.empty() && now - renewed_ < kTokenLife) co_return true;
  std::string key = clientKey();
  if (key.empty() || i_.options.translationTokenAddr.empty()) co_return false;
  Busy renewing(renewing_);
  WebRequest request;
  request.address = i_.options.translationTokenAddr + "/sts/v1.0/issueToken";
  request.headers = {"Ocp-Apim-Subscription-Key: " + key};
  request.posted = "Subscription-Key=" + key;
  WebAnswer answer = co_await askWeb(std::move(request));
  token_ = answer.failed() ? "" : answer.content;
  // The time from before the request, so the token's age is counted too high rather than too low.
  // After a failure token_ is empty, and the next call asks again whatever this time says.
  renewed_ = now;
  i_.platform.log.info("TranslationSystem: ", answer.failed() ? answer.error : "a new token");
  co_return !token_.empty();
}

RoutineOf<std::optional<std::string>> TranslationSystem::translate(std::string text) {
  bool isAllowed = co_await renewToken();
  if (!isAllowed || i_.options.translationAddr.empty()) co_return std::nullopt;
  WebRequest request;
  request.address = i_.options.translationAddr + "/v2/Http.svc/Translate?text=" + escaped(text) +
                    "&from=&to=" + std::string(i_.lng.language().translation);
  request.headers = {"Authorization: Bearer " + token_};
  WebAnswer answer = co_await askWeb(std::move(request));
  if (answer.failed()) {
    i_.platform.log.info("TranslationSystem: ", answer.error);
    co_return std::nullopt;
  }
  co_return wordsOf(answer.content);
}

bool TranslationSystem::isThere() const {
  return !i_.options.translationTokenAddr.empty() && !i_.options.translationAddr.empty() &&
         !clientKey().empty();
}

std::string TranslationSystem::translated(const std::string& text) {
  if (auto known = std::ranges::find(known_, text, &std::pair<std::string, std::string>::first);
      known != known_.end())
    return known->second;
  double now = i_.platform.clock.seconds();
  // This runs in each frame, so the next attempt is fixed before the request leaves. A failed
  // request keeps its entry, and the text is asked for again 60 seconds after the last attempt
  // began.
  if (auto asked = asked_.find(text); asked != asked_.end() && now < asked->second) return text;
  // Keeps the map from growing without end. The price is that a text still waiting may be asked
  // for twice.
  if (asked_.size() >= kMostKnown) asked_.clear();
  asked_[text] = now + kNextAttempt;
  i_.platform.game().start([this, text]() -> Routine {
    auto translation = co_await translate(text);
    if (!translation) co_return;
    asked_.erase(text);
    known_.emplace_front(text, *std::move(translation));
    // Drops the translation that came first, however often it is still read.
    if (known_.size() > kMostKnown) known_.pop_back();
  });
  return text;
}
