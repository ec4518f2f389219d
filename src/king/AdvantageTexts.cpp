#include "king/AdvantageTexts.h"

#include "core/ArmyBuffs.h"
#include "ui/Format.h"

namespace {

std::string described(const DataEngine& i, const Attribute& attribute, const Advantage::Buff& buff) {
  return i.lng.getText(attribute.text) + " : " + getKingBuffName(i, buff.name) +
         getGreenText(" + " + std::to_string(buff.percent) + '%');
}

}  // namespace

std::string getKingBuffName(const DataEngine& i, std::string_view buff) {
  for (std::string_view type : kUnitTypes)
    for (auto [ending, attribute] : {std::pair{"Atk", "atk"}, {"HP", "health"}})
      if (buff == std::string(type) + ending) return i.lng.getText(type) + " - " + i.lng.getText(attribute);
  return i.lng.getText(std::string(buff) + "Name");
}

std::string getKingAdvantageMainAttrDesc(const DataEngine& i, const Advantage& advantage) {
  Advantage::Buff buff = advantage.buff(attribute::main);
  return buff.name.empty() ? "?" : described(i, attribute::main, buff);
}

std::string getKingAdvantageAttachAttrDesc(const DataEngine& i, const Advantage& advantage) {
  const Attribute& attached = attribute::attached;
  Advantage::Buff buff = advantage.buff(attached);
  if (buff.name.empty())
    return i.lng.getText(attached.text) + " : " + getRedText(i.lng.getText("AttrLocked"));
  return described(i, attached, buff) + " (" + std::to_string(advantage.share()) + "% " +
         i.lng.getText(attribute::main.text) + ')';
}
