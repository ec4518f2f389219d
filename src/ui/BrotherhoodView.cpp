/*
 * Spreads one brotherhood record over emblem, name, level and honour. set() fills the parts and
 * decides which of them are seen; arrange() then gives room to those that are on, from left to
 * right.
 */
#include "ui/BrotherhoodView.h"

#include "core/BroRecord.h"
#include "storage/Database.h"

void BrotherhoodView::set(FieldView brotherhood) {
  GroupLine::Brotherhood known = GroupLine::read(brotherhood);
  emblem_.set(known.emblem);
  emblem_.show(!known.emblem.empty());
  // The emblem has its own picture here, so the name line gets the record without it.
  known.emblem.clear();
  name_.set(known);
  FieldView lv = brotherhood["lv"], total = brotherhood["totalContribution"];
  const std::string level = "Lv. " + std::to_string(lv.GetNumber());
  // The bar needs the total contribution; a record with just a level gets the plain text instead.
  level_.show(lv && total);
  level_.set(broLvProcess(brotherhood, i.d.db["brotherhood"]["BrotherhoodLv"]));
  level_.label.set(level);
  levelAlone_.show(lv && !total);
  levelAlone_.set(level);
  honor_.set(brotherhood["gloryMedals"].GetNumber());
  // What is on may have changed, and the places depend on it.
  relayout();
}

void BrotherhoodView::arrange() {
  Size size = boxNow().size();
  float x = 0;
  if (emblem_.on()) {
    float side = std::min(size.h - 4, 72.f);
    giveBox(emblem_, {0, (size.h - side) / 2, side, side});
    x = side + 8;
  }
  float line = size.h / 2;
  giveBox(name_, {x, 0, size.w - x, line});
  if (level_.on()) {
    float width = std::min((size.w - x) / 2, 160.f);
    giveBox(level_, {x, line + (line - 22) / 2, width, 22});
    x += width + 10;
  }
  if (levelAlone_.on()) {
    float width = levelAlone_.wish(0).w;
    giveBox(levelAlone_, {x, line, width, line});
    x += width + 14;
  }
  giveBox(honor_, {x, line + 2, size.w - x, line - 4});
}
