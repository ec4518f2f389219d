/*
 * Puts the buffs of an advantage into words for the player. The two Desc functions build on the
 * shorter texts and append the gain of the next level; both take their numbers from
 * Advantage::buff, so text and effect can't drift apart.
 */
#include "king/AdvantageTexts.h"

#include "core/ArmyBuffs.h"
#include "core/Format.h"

namespace {

// A unit type followed by "Atk" or "HP" is joined from two texts; any other buff has a text of its
// own, under its name with "Name" added.
std::string nameOf(const DataEngine& i, std::string_view buff) {
  for (std::string_view type : kUnitTypes)
    for (auto [ending, attribute] : {std::pair{"Atk", "atk"}, {"HP", "health"}})
      if (buff == std::string(type) + ending) return i.lng.getText(type) + " - " + i.lng.getText(attribute);
  return i.lng.getText(std::string(buff) + "Name");
}

std::string percentText(const DataEngine& i, const Advantage::Buff& buff) {
  return getGreenText("+ " + getPercentText(buff.percent, i.lng));
}

std::string ofNextLevel(const DataEngine& i, const Advantage& advantage, const Attribute& attribute) {
  const Value next = advantage.nextLevel(attribute);
  // An unchanged level means that the last one is reached, so no line is added.
  if (next == advantage.level(attribute)) return "";
  return '\n' + i.lng.getText("NextLevelBonus", {percentText(i, advantage.buff(attribute, next))});
}

}  // namespace

std::string getKingBuffText(const DataEngine& i, const Advantage::Buff& buff) {
  if (buff.name.empty()) return "?";
  return nameOf(i, buff.name) + ' ' + percentText(i, buff);
}

std::string getKingAttachedText(const DataEngine& i, const Advantage& advantage) {
  const Advantage::Buff buff = advantage.buff(attribute::attached);
  const std::string title = i.lng.getText(attribute::attached.text) + " : ";
  if (buff.name.empty()) return title + getRedText(i.lng.getText("AttrLocked"));
  // Below the main one, the same name again would read like a mistake.
  const bool isSame = buff.name == advantage.buff(attribute::main).name;
  return isSame ? title + percentText(i, buff) : getKingBuffText(i, buff);
}

std::string getKingAdvantageMainAttrDesc(const DataEngine& i, const Advantage& advantage) {
  return getKingBuffText(i, advantage.buff(attribute::main)) + ofNextLevel(i, advantage, attribute::main);
}

std::string getKingAdvantageAttachAttrDesc(const DataEngine& i, const Advantage& advantage) {
  const std::string text = getKingAttachedText(i, advantage);
  // Before a buff is drawn there is neither a share nor a next bonus to tell.
  if (advantage.buff(attribute::attached).name.empty()) return text;
  return text + " (" + getPercentText(advantage.share(), i.lng) + ' ' + i.lng.getText(attribute::main.text) +
         ')' + ofNextLevel(i, advantage, attribute::attached);
}
