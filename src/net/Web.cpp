/*
 * Carries out web requests with libcurl. askWeb hands the blocking perform to a job and awaits its
 * answer; libcurl calls back into a Transfer, which puts the bytes into a file or into memory.
 * Both sides share one flag, by which an abandoned request ends its transfer.
 */
#include "net/Web.h"

#include <curl/curl.h>

#include "engine/Owned.h"

namespace {

constexpr size_t kLongest = 1 << 20;             // of an answer that is kept in memory
constexpr long kConnecting = 15, kSilence = 30;  // seconds
constexpr curl_off_t kLargestFile = curl_off_t{1} << 30;

using Handle = Owned<CURL, curl_easy_cleanup>;

Handle newHandle() {
  static std::once_flag once;
  // The global setup must run once before any handle exists, and perform and escaped both get
  // theirs here.
  std::call_once(once, [] { curl_global_init(CURL_GLOBAL_DEFAULT); });
  return Handle(curl_easy_init());
}

using Part = Owned<char, curl_free>;

// A part of an address, in small letters; empty if there is none.
std::string partOf(const std::string& address, CURLUPart part) {
  Owned<CURLU, curl_url_cleanup> url(curl_url());
  char* found = nullptr;
  // With no flags set, libcurl refuses an address that has no scheme, so the result is empty then
  // too.
  if (curl_url_set(url.get(), CURLUPART_URL, address.c_str(), 0) != CURLUE_OK ||
      curl_url_get(url.get(), part, &found, 0) != CURLUE_OK)
    return "";
  // The text belongs to libcurl; Part frees it after it is copied into the result.
  return Part(found).get();
}

// Holds references only, so the request and the flag must outlive it; perform keeps both until the
// transfer is over.
struct Transfer {
  const WebRequest& request;
  const std::atomic<bool>& wanted;
  std::ofstream file = {};
  std::string content = {};

  size_t take(const char* bytes, size_t count) {
    // A count other than the one offered makes libcurl give up with a write error.
    if (!request.file.empty()) return file.write(bytes, static_cast<std::streamsize>(count)) ? count : 0;
    // With 1048000 bytes kept, 576 more still fit and 577 end the transfer.
    if (content.size() + count > kLongest) return 0;
    content.append(bytes, count);
    return count;
  }
};

size_t onBytes(char* bytes, size_t size, size_t count, void* transfer) {
  return static_cast<Transfer*>(transfer)->take(bytes, size * count);
}

int onProgress(void* data, curl_off_t whole, curl_off_t here, curl_off_t, curl_off_t) {
  auto& transfer = *static_cast<Transfer*>(data);
  // The whole is 0 while the length is unknown; progress then stays as it was.
  if (whole > 0) *transfer.request.progress = static_cast<float>(here) / static_cast<float>(whole);
  // Anything but 0 aborts the transfer. libcurl calls this also while no bytes move, so a stalled
  // transfer can be given up as well.
  return transfer.wanted ? 0 : 1;
}

WebAnswer perform(const WebRequest& request, const std::shared_ptr<std::atomic<bool>>& wanted) {
  Handle handle = newHandle();
  CURL* curl = handle.get();
  // Comes before the file is opened, as opening would empty a file that already exists.
  if (!curl || !isSafe(request.address)) return {.error = "no transfer can begin"};
  Transfer transfer{request, *wanted};
  if (!request.file.empty()) transfer.file.open(request.file, std::ios::binary);

  Owned<curl_slist, curl_slist_free_all> headers;
  for (const std::string& header : request.headers)
    headers.reset(curl_slist_append(headers.release(), header.c_str()));
  std::array<char, CURL_ERROR_SIZE> error{};

  curl_easy_setopt(curl, CURLOPT_URL, request.address.c_str());
  curl_easy_setopt(curl, CURLOPT_HTTPHEADER, headers.get());
  curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
  curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR, "https");
  curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
  curl_easy_setopt(curl, CURLOPT_MAXREDIRS, 5L);
  // A status of 400 or more becomes an error, so the server's error page is not taken for content.
  curl_easy_setopt(curl, CURLOPT_FAILONERROR, 1L);
  curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
  curl_easy_setopt(curl, CURLOPT_CONNECTTIMEOUT, kConnecting);
  // Less than 1 byte a second for 30 seconds ends the transfer. There is no limit on the total
  // time, so a large file may take long as long as it moves.
  curl_easy_setopt(curl, CURLOPT_LOW_SPEED_LIMIT, 1L);
  curl_easy_setopt(curl, CURLOPT_LOW_SPEED_TIME, kSilence);
  curl_easy_setopt(curl, CURLOPT_MAXFILESIZE_LARGE, kLargestFile);
  curl_easy_setopt(curl, CURLOPT_ERRORBUFFER, error.data());
  curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, onBytes);
  curl_easy_setopt(curl, CURLOPT_WRITEDATA, &transfer);
  curl_easy_setopt(curl, CURLOPT_NOPROGRESS, 0L);
  curl_easy_setopt(curl, CURLOPT_XFERINFOFUNCTION, onProgress);
  curl_easy_setopt(curl, CURLOPT_XFERINFODATA, &transfer);
  if (request.posted) {
    // The explicit size lets the body contain zero bytes. libcurl doesn't copy the body, so it
    // must stay unchanged until the transfer ends.
    curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.posted->size()));
    curl_easy_setopt(curl, CURLOPT_POSTFIELDS, request.posted->c_str());
  }

  CURLcode code = curl_easy_perform(curl);
  if (code != CURLE_OK) return {.error = error[0] ? error.data() : curl_easy_strerror(code)};
  // The last bytes may still be in the stream's buffer, so a full disk may show only here.
  if (!request.file.empty() && !transfer.file.flush()) return {.error = "it can't be written"};
  return {.content = std::move(transfer.content)};
}

}  // namespace

// The host is compared as text: plain http to "localhost" is refused.
bool isSafe(const std::string& address) {
  std::string scheme = partOf(address, CURLUPART_SCHEME);
  return scheme == "https" || (scheme == "http" && partOf(address, CURLUPART_HOST) == "127.0.0.1");
}

// If the routine is destroyed while it waits, Ending clears the flag, and the next onProgress
// stops the transfer. The flag is shared because perform may outlast this frame.
RoutineOf<WebAnswer> askWeb(WebRequest request) {
  auto wanted = std::make_shared<std::atomic<bool>>(true);
  struct Ending {
    std::atomic<bool>& wanted;
    ~Ending() { wanted = false; }
  } ending{*wanted};
  co_return co_await job(perform, std::move(request), wanted);
}

std::string escaped(std::string_view text) {
  Handle handle = newHandle();
  Part all(curl_easy_escape(handle.get(), text.data(), static_cast<int>(text.size())));
  return all ? all.get() : "";
}
