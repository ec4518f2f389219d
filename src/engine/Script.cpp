/*
 * Carries out a list of commands, one after another, on the running game. runScript cuts the text
 * at each ";", word() takes the command's name off the front, and the function found in kCommands
 * gets the rest as its arguments. Commands report failure by throwing; runScript catches that,
 * prints it and ends there. One Hand serves the whole script, so each command goes on from where
 * the last one left it.
 */
#include "engine/Script.h"

#include "engine/Hand.h"
#include "engine/Platform.h"

namespace {

std::string_view trim(std::string_view text) {
  size_t from = text.find_first_not_of(" \t\n");
  // Blank text gives an empty view; otherwise there is a last character to find as well.
  return from == std::string_view::npos ? "" : text.substr(from, text.find_last_not_of(" \t\n") - from + 1);
}

// Takes the first word off the text.
std::string_view word(std::string_view& text) {
  // Without a space the whole text is the word and nothing is left: "size 800 600" gives "size"
  // and leaves "800 600", "show" leaves an empty text.
  size_t end = std::min(text.find(' '), text.size());
  auto first = text.substr(0, end);
  text = trim(text.substr(end));
  return first;
}

float number(std::string_view text) {
  try {
    return std::stof(std::string(text));
  } catch (const std::exception&) {
    // A missing argument ends here too, as stof also throws for an empty text.
    throw std::runtime_error("not a number: " + std::string(text));
  }
}

Node& shown(Hand& hand, std::string_view words) {
  if (!hand.waitFor(words)) throw std::runtime_error("not shown: " + std::string(words));
  return *hand.seek(words);
}

using Command = std::function<void(Hand&, Platform&, std::string_view, std::ostream&)>;

const std::map<std::string, Key, std::less<>> kKeys = {
    {"enter", Key::enter}, {"escape", Key::escape}, {"tab", Key::tab}, {"backspace", Key::backspace}};

const std::map<std::string, Command, std::less<>> kCommands = {
    {"press",
     [](Hand& hand, Platform&, std::string_view words, std::ostream&) {
       shown(hand, words);
       hand.advance(0.3);  // what has just opened is in its place by then, and takes a press
       // Sought anew, as the node found first may have gone in the meantime.
       hand.press(shown(hand, words));
     }},
    {"hold",
     [](Hand& hand, Platform&, std::string_view rest, std::ostream&) {
       float seconds = number(word(rest));
       hand.hold(shown(hand, rest), seconds);
     }},
    {"drag",
     [](Hand& hand, Platform&, std::string_view rest, std::ostream&) {
       // x is read before y, as declarators in one declaration are evaluated in turn: "0 -50
       // Members" gives 0 and -50 and leaves "Members".
       float x = number(word(rest)), y = number(word(rest));
       hand.drag(shown(hand, rest), {x, y});
     }},
    {"tap",
     [](Hand& hand, Platform&, std::string_view rest, std::ostream&) {
       float x = number(word(rest)), y = number(word(rest));
       hand.drag({x, y}, {x, y});
     }},
    {"scroll",
     [](Hand& hand, Platform&, std::string_view rest, std::ostream&) {
       float steps = number(word(rest));
       hand.wheel(shown(hand, rest), steps);
     }},
    {"type", [](Hand& hand, Platform&, std::string_view text, std::ostream&) { hand.type(text); }},
    {"key",
     [](Hand& hand, Platform&, std::string_view name, std::ostream&) {
       auto found = kKeys.find(name);
       if (found == kKeys.end()) throw std::runtime_error("no such key: " + std::string(name));
       hand.key(found->second);
     }},
    {"size",
     [](Hand& hand, Platform& platform, std::string_view rest, std::ostream&) {
       auto pixels = [&rest] { return static_cast<int>(number(word(rest))); };
       int width = pixels(), height = pixels();
       platform.window->resize(width, height);
       hand.advance(Platform::step);
     }},
    {"wait",
     [](Hand& hand, Platform&, std::string_view seconds, std::ostream&) { hand.advance(number(seconds)); }},
    {"show",
     [](Hand& hand, Platform&, std::string_view, std::ostream& out) { out << hand.screen() << std::flush; }},
    {"png",
     [](Hand&, Platform& platform, std::string_view file, std::ostream& out) {
       if (!platform.savePng(file)) throw std::runtime_error("can't write " + std::string(file));
       out << file << std::endl;
     }},
};

}  // namespace

bool runScript(Platform& platform, std::string_view commands, std::ostream& out, std::ostream& errors) {
  Hand hand(platform);
  while (!commands.empty()) {
    size_t end = std::min(commands.find(';'), commands.size());
    std::string_view line = trim(commands.substr(0, end)), rest = line;
    // The last command may have no ";" after it, so the cut stops at the end of the text: "wait
    // 1;show" loses 7 characters, then the remaining 4.
    commands.remove_prefix(std::min(end + 1, commands.size()));
    if (line.empty()) continue;
    try {
      // word() shortens only `rest`; `line` stays whole for the error message.
      auto command = kCommands.find(word(rest));
      if (command == kCommands.end()) throw std::runtime_error("no such command");
      command->second(hand, platform, rest, out);
    } catch (const std::exception& error) {
      errors << line << ": " << error.what() << std::endl;
      return false;
    }
  }
  return true;
}
