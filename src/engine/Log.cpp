#include "engine/Log.h"

namespace {
constexpr size_t kKept = 2000;
}

void Log::write(Level level, std::string_view text) noexcept {
  try {
    if (watch) watch({level, std::string(text)});
    std::lock_guard lock(mutex_);
    if (level == error) ++errors_;
    if (print_) {
      std::ostream& out = level == error ? std::cerr : std::cout;
      out.clear();  // the disk was full, and may have room again
      out << text << std::endl;
    }
    if (lines_.size() == kKept) lines_.pop_front();
    lines_.push_back({level, std::string(text)});
  } catch (...) {
    // Without memory or a terminal the line is lost, and the game goes on.
  }
}

std::vector<Log::Line> Log::lines() const {
  std::lock_guard lock(mutex_);
  return {lines_.begin(), lines_.end()};
}

void Log::clear() {
  std::lock_guard lock(mutex_);
  lines_.clear();
  errors_ = 0;
}
