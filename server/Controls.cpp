// Console lines that move the server's clock and make the server misbehave.
#include "server/Features.h"
#include "server/Port.h"
#include "server/Realm.h"

namespace {

// "+8h" in milliseconds.
int64_t span(std::string_view text) {
  static const std::map<char, Value> kUnits = {{'s', kSecond}, {'m', kMinute}, {'h', kHour}, {'d', kDay}};
  int number = 0;
  char plus = 0, unit = 0, more = 0;
  std::istringstream in{std::string(text)};
  // "+8h" gives '+', 8 and 'h'. Where the number is missing or too large for an int, reading stops
  // and unit stays 0, which is no known unit. The last test refuses anything that follows, as in
  // "+8hx".
  if (in >> plus >> number >> unit; plus != '+' || number < 0 || !kUnits.contains(unit) || in >> more)
    throw std::runtime_error("time +8h moves the clock; s, m, h and d are known, and it only moves forwards");
  return number * kUnits.at(unit);
}

// Looks the line up when a command runs, not when it is added. What it throws is what the console
// tells.
Port& line(Realm& realm, const std::string& name) {
  auto found = realm.lines.find(name);
  if (found == realm.lines.end()) throw std::runtime_error("the lines are chat and map");
  return *found->second;
}

void addLineControls(Realm& realm) {
  realm.console.add("cut", "cut chat, cut map: closes all connections of that line",
                    [&realm](std::string_view name) {
                      line(realm, std::string(name)).cut();
                      return "The " + std::string(name) + " is cut";
                    });
  realm.console.add("hush",
                    "hush chat 60, hush map 60: for so many seconds all bytes on the line vanish, and nobody "
                    "can connect; 0 ends it",
                    [&realm](std::string_view rest) {
                      std::string name;
                      int seconds = -1;
                      std::istringstream in{std::string(rest)};
                      // "hush chat" without a number fails to read and is refused, while 0 is
                      // allowed because it ends the silence.
                      if (!(in >> name >> seconds) || seconds < 0)
                        throw std::runtime_error("hush chat 60, or hush map 60");
                      line(realm, name).hush(std::chrono::seconds(seconds));
                      return "The " + name + (seconds ? " is silent" : " is itself again");
                    });
}

}  // namespace

void addControls(Realm& realm) {
  addLineControls(realm);
  realm.console.add("time", "time +8h: moves the clock (s, m, h, d)", [&realm](std::string_view by) {
    // "time" alone moves nothing and only tells the time.
    if (!by.empty()) realm.time.move(span(by));
    return "It is " + realm.time.text();
  });

  struct Row {
    const char* word;
    const char* does;
    bool Switches::*flag;
  };
  static constexpr Row kRows[] = {
      {"closed", "is closed for maintenance", &Switches::closed},
      {"refuse", "refuses every version of the game", &Switches::refuse},
      {"silent", "takes requests and does nothing", &Switches::silent},
      {"lose", "does what is asked and loses the answers", &Switches::lose},
  };
  // Each row becomes one command that sets one flag of Switches; a new switch needs only its flag
  // and a row here.
  for (const Row& row : kRows) {
    std::string word = row.word, does = row.does;
    // The command runs long after the loop is over, so [=] gives it its own copies of word, does
    // and row. Only realm is held by reference and has to outlive the command.
    realm.console.add(word, word + " on, " + word + " off: the server " + does,
                      [=, &realm](std::string_view state) {
                        if (state != "on" && state != "off")
                          throw std::runtime_error(word + " on, or " + word + " off");
                        // Sets the flag and keeps its new value for the answer: "closed on" sets
                        // Switches::closed and tells "The server is closed for maintenance".
                        bool on = realm.switches.*row.flag = state == "on";
                        return "The server " + (on ? does : "is itself again");
                      });
  }
}
