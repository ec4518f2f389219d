// What stands over buildings besides their names.
#include "city/Bank.h"
#include "city/Evolution.h"
#include "storage/Database.h"
#include "storage/LngManager.h"

std::optional<Building::Strip> Building::strip() const {
  // `whole` is the length of the work in seconds.
  auto running = [&](const std::string& text, Value until, Value whole) {
    Value left = std::max<Value>(0, until - i_.d.serverTime);
    float part = safeDivide(static_cast<float>(left), static_cast<float>(whole) * 1000);
    return Strip{text, left, clamp01(1 - part)};
  };
  FieldView record = this->record();
  switch (kind().strip) {
    case BuildingKind::Strip::printing:
      if (!record["printing"].b()) return Strip{"0:0:0"};
      return running(i_.lng.getText("Alchemizing"), record["harvestTime"].GetNumber(), Bank::duration);

    case BuildingKind::Strip::spyMarch:
      if (!record["marching"].b()) return Strip{i_.lng.getText("SpyInactive")};
      return running(i_.lng.getText("SpyMarching"), record["marchUntil"].GetNumber(), 14'400);

    case BuildingKind::Strip::strategy:
      for (auto [name, strategy] : FieldView(i_.d.db)["strategies"])
        if (strategy["upgrading"].b())
          return running(i_.lng.getText(name), strategy["upgradeUntil"].GetNumber(), 0);
      return Strip{i_.lng.getText("NoStrategyUpgrade")};

    case BuildingKind::Strip::civilization: {
      std::string number = getUpgradingCivilizationID(i_);
      if (number.empty()) return Strip{i_.lng.getText("NotEvolving")};
      std::string key = "civilization" + number;
      return running(i_.lng.getText("civilizationName" + number),
                     i_.d.db["civilizations"][key]["upgradeUntil"].GetNumber(),
                     i_.d.db["Civilizations"][key]["time"].GetNumber());
    }
    default:
      return {};
  }
}
