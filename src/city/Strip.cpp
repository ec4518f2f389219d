// What stands over buildings besides their names.
#include "city/Bank.h"
#include "city/BlackSuite.h"
#include "city/Evolution.h"
#include "core/Strategies.h"
#include "storage/Database.h"
#include "storage/LngManager.h"

// Gives nothing for kinds without a strip, a text alone when the work is idle, and text, time left
// and progress while it runs.
std::optional<Building::Strip> Building::strip() const {
  // seconds is the whole duration, which the progress needs beside the time left.
  auto running = [&](const std::string& text, const TimedWork& work, FieldView record, Value seconds) {
    return Strip{text, work.left(i_, record), work.process(i_, record, seconds)};
  };
  // this-> is needed, because the new variable already hides the method of the same name.
  FieldView record = this->record();
  switch (kind().strip) {
    case BuildingKind::Strip::printing:
      if (!kMoneyPrint.isRunning(record)) return Strip{"0:0:0"};
      return running(i_.lng.getText("Alchemizing"), kMoneyPrint, record, Bank::duration);

    case BuildingKind::Strip::spyMarch:
      // Asks for the time left and not for a running mark, so a march whose time is up already
      // shows as inactive.
      if (BlackSuite::kMarch.left(i_, record) == 0) return Strip{i_.lng.getText("SpyInactive")};
      return running(i_.lng.getText("SpyMarching"), BlackSuite::kMarch, record, BlackSuite::duration);

    case BuildingKind::Strip::strategy:
      // Stops at the first strategy that is being researched; a second one wouldn't be shown.
      for (auto [name, strategy] : FieldView(i_.d.db)["strategies"])
        if (kResearch.isRunning(strategy))
          return running(i_.lng.getText(name + "Name"), kResearch, strategy,
                         nextStrategyStep(i_.d.db, name)["upgradeTime"].GetNumber());
      return Strip{i_.lng.getText("NoStrategyUpgrade")};

    case BuildingKind::Strip::civilization: {
      std::string number = getUpgradingCivilizationID(i_);
      if (number.empty()) return Strip{i_.lng.getText("NotEvolving")};
      std::string key = "civilization" + number;
      // One key for two tables: the first holds the player's running work, the second the
      // duration.
      return running(i_.lng.getText("civilizationName" + number), kEvolution, i_.d.db["civilizations"][key],
                     i_.d.db["Civilizations"][key]["time"].GetNumber());
    }
    default:
      return {};
  }
}
