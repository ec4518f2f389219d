// The pictures of the assets folder by name; each is read when it is first asked for. The
// table is made from the folder, so a name from the server never becomes a path.
#pragma once

#include "engine/Geometry.h"
#include "engine/Routine.h"

class Log;

class Pictures {
 public:
  Pictures(const std::filesystem::path& folder, Log& log);
  ~Pictures();

  struct Picture {
    int width = 0, height = 0;
    std::vector<uint8_t> rgba;  // not premultiplied
    uint32_t number = 0;
  };
  // Accents in the name are ignored. Nothing if there is
  // none (logged once a name) or the name is "" or "none".
  const Picture* find(std::string_view name);
  // Reads a large one in a job, for a routine that waits anyway before it shows it.
  RoutineOf<void> prepare(std::string name);
  // The picture with this number at half its size, at a quarter and so on: small ones are drawn from these.
  // Grey for what can't be used.
  const Picture& variant(uint32_t number, uint32_t halvings, bool grey);

 private:
  struct Table;
  std::unique_ptr<Table> table_;
};
