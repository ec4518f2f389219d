// Asks a service on the web, or fetches a file. Only over HTTPS, but for what runs on this machine.
//
//   WebRequest request{.address = "https://example.com/word?text=" + escaped(text)};
//   auto answer = co_await askWeb(std::move(request));
//   if (answer.failed()) co_return;
#pragma once

#include "engine/Routine.h"

struct WebRequest {
  std::string address;
  std::vector<std::string> headers = {};   // "Name: value"
  std::optional<std::string> posted = {};  // none: it only asks
  std::filesystem::path file = {};         // takes the answer, however large it is
  // How much of the answer is here, for whoever wants to see it.
  std::shared_ptr<std::atomic<float>> progress = std::make_shared<std::atomic<float>>(0.f);
};

struct WebAnswer {
  std::string content, error;
  bool failed() const { return !error.empty(); }
};

bool isSafe(const std::string& address);  // other ones are not asked

// Ends with the routine that awaits it.
RoutineOf<WebAnswer> askWeb(WebRequest request);

std::string escaped(std::string_view text);  // for an address
