/*
 * Builds one tab with a scrolling page for each topic of a fixed table, and fills it with headings
 * and paragraphs. The table holds only text keys; the words come from the language texts, and
 * numbers that settings can change are put in by small functions named beside the paragraph. These
 * are called when a paragraph's text is asked for, not when the page is built.
 */
#include "guide/HelpPages.h"

#include "battle/Shield.h"
#include "battle/Stamina.h"
#include "city/City.h"
#include "core/Format.h"
#include "core/KingKind.h"
#include "storage/Database.h"

namespace {

using Names = std::vector<std::string>;

// The numbers that settings can change.
Names shield(const DataEngine& i) { return {getNumberText(shieldPrice(1).lots()[0].amount, i.lng)}; }
Names stamina(const DataEngine& i) {
  FieldView settings = i.d.db["gameSettings"]["pvpControl"];
  // The order is that of the places in the text: the cost of a battle first, then the recovery
  // value.
  return {settings["battleCost"].Print(), settings["staminaRecMin"].Print()};
}
Names founding(const DataEngine& i) {
  return {getNumberText(i.d.db["gameSettings"]["brotherhoodPirce"].GetNumber(), i.lng)};
}
Names atATime(const DataEngine& i) { return {std::to_string(i.city.getBuildingMaxUpgrade())}; }
Names kingsPages(const DataEngine& i) {
  return {i.lng.getText(king::policy.text), i.lng.getText(king::equipment.text)};
}

struct Paragraph {
  std::string_view title, content;
  // Null if the text has no places to fill. At most two names reach the text; more would be cut
  // off.
  Names (*names)(const DataEngine&) = nullptr;  // for the places in it
};
struct Topic {
  std::string_view name;
  std::vector<Paragraph> paragraphs;
};

const std::vector<Topic>& topics() {
  // Stands under both "Battles" and "Brotherhood", so a change here shows in both tabs.
  static constexpr Paragraph kRevenge{"GuideBattles4Title", "GuideBattles4Content"};
  static const std::vector<Topic> kTopics{
      {"Council",
       {{"GuideCouncil1Title", "GuideCouncil1Content"}, {"GuideCouncil2Title", "GuideCouncil2Content"}}},
      {"Honor",
       {{"GuideHonor1Title", "GuideHonor1Content"},
        {"GuideHonor2Title", "GuideHonor2Content"},
        {"GuideHonor3Title", "GuideHonor3Content"}}},
      {"Battles",
       {{"GuideBattles1Title", "GuideBattles1Content", stamina},
        {"GuideBattles2Title", "GuideBattles2Content"},
        {"GuideBattles3Title", "GuideBattles3Content1"},
        {"", "Notice38", kingsPages},
        {"", "Notice39"},
        kRevenge}},
      {"Brotherhood",
       {{"GuideBro1Title", "GuideBro1Content", founding},
        {"GuideBro2Title", "GuideBro2Content"},
        kRevenge,
        {"GuideBro4Title", "GuideBro4Content"}}},
      {"Inventory",
       {{"GuideInventory1Title", "GuideInventory1Content"},
        {"GuideInventory2Title", "GuideInventory2Content"}}},
      {"Shield",
       {{"GuideShield1Title", "GuideShield1Content", shield}, {"GuideShield2Title", "GuideShield2Content"}}},
      {"PlayerLv", {{"GuidePlayerLv1Title", "GuidePlayerLv1Content"}}},
      {"Buildings",
       {{"GuideBuildings1Title", "GuideBuildings1Content"},
        {"GuideBuildings2Title", "GuideBuildings2Content", atATime}}},
  };
  return kTopics;
}

}  // namespace

HelpPages::HelpPages(Parent parent) : Piece(parent, Place::inside()) {
  tabs_.mostInARow = 4;
  for (const Topic& topic : topics()) {
    auto& page = tabs_.page(Words::key(topic.name)).make<ScrollView>(Place::inside());
    page.content.margins = {8, 0, 16, 0};
    for (const Paragraph& paragraph : topic.paragraphs) {
      // An empty title adds no heading: "Notice38" and "Notice39" run on under the third heading
      // of "Battles".
      if (!paragraph.title.empty())
        page.content.make<Text>(Words::key(paragraph.title), Place(), look::heading);
      // The function holds a reference to the paragraph, which stays valid because the table is
      // static and never changed. A copy made in the loop would be gone by the time the text is
      // asked for.
      page.content.make<Text>(
          [this, &paragraph] {
            Names names = paragraph.names ? paragraph.names(i) : Names();
            // Fills up with empty strings, so that both places can be read: one price becomes the
            // price and "", and no names become two empty ones.
            names.resize(2);
            return text(paragraph.content, names[0], names[1]);
          },
          Place(), look::body);
    }
  }
}
