#include "king/AdvantageTexts.h"

#include "core/ArmyBuffs.h"
#include "ui/Format.h"

namespace {

std::string nameOf(const DataEngine& i, std::string_view buff) {
  for (std::string_view type : kUnitTypes)
    for (auto [ending, attribute] : {std::pair{"Atk", "atk"}, {"HP", "health"}})
      if (buff == std::string(type) + ending) return i.lng.getText(type) + " - " + i.lng.getText(attribute);
  return i.lng.getText(std::string(buff) + "Name");
}

}  // namespace

std::string getKingBuffText(const DataEngine& i, const Advantage::Buff& buff) {
  if (buff.name.empty()) return "?";
  return nameOf(i, buff.name) + getGreenText(" + " + std::to_string(buff.percent) + '%');
}

std::string getKingAdvantageMainAttrDesc(const DataEngine& i, const Advantage& advantage) {
  return i.lng.getText(attribute::main.text) + " : " + getKingBuffText(i, advantage.buff(attribute::main));
}

std::string getKingAdvantageAttachAttrDesc(const DataEngine& i, const Advantage& advantage) {
  Advantage::Buff buff = advantage.buff(attribute::attached);
  std::string title = i.lng.getText(attribute::attached.text) + " : ";
  if (buff.name.empty()) return title + getRedText(i.lng.getText("AttrLocked"));
  return title + getKingBuffText(i, buff) + " (" + std::to_string(advantage.share()) + "% " +
         i.lng.getText(attribute::main.text) + ')';
}
