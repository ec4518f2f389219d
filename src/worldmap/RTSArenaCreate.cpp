/*
 * Builds one numbered or free field for each entry of the form, in a grid, and checks what was
 * typed when the button is pressed. The fields and the entries share one order, and the index is
 * all that ties them together.
 */
#include "worldmap/RTSArenaCreate.h"

#include "core/Format.h"

namespace {
constexpr int kColumns = 2, kLines = 4;
}

RTSArenaCreate::RTSArenaCreate(Parent parent) : Piece(parent, Place::inside()) {
  for (const ArenaForm::Entry& entry : ArenaForm::entries()) {
    int n = static_cast<int>(fields_.size());
    Room line(room_.rest().row(n / kColumns, kLines).column(n % kColumns, kColumns, 24));
    auto hint = [this, &entry] {
      const auto [key, limits] = entry.hint();
      return text(key, getNumberText(limits[0], i.lng), getNumberText(limits[1], i.lng));
    };
    fields_.push_back(&make<InputField>(hint, line.right({210, look::touch})));
    fields_.back()->digitsOnly = entry.isNumber();
    make<Text>(Words::key(entry.title), line.rest());
  }
}

void RTSArenaCreate::createWorld() {
  ArenaForm form;
  auto entries = ArenaForm::entries();
  for (size_t n = 0; n < entries.size(); ++n) form.*entries[n].value = fields_[n]->value();
  std::string_view problem = checkFilledData(form);
  // Written back after the check and before the message, so the player sees the values as the
  // check left them, even if there is a problem.
  for (size_t n = 0; n < entries.size(); ++n) fields_[n]->set(form.*entries[n].value);
  problem.empty() ? u.toast(text("ServerOpensArenas")) : u.toast(text(problem), "red");
}
