/*
 * Fills the two pages of the throne panel. One shows the positions under a chosen throne, with
 * their holders and, where they are told, the candidates; the other shows the player's own
 * positions and the sum of what they bring. Each fill() makes a new Positions from the present
 * data, which then serves all the rows of that run. Rows of both pages get their title and
 * description from PositionRow::describe().
 */
#include "worldmap/RTSThroneUI.h"

#include "core/Accounts.h"
#include "core/Format.h"
#include "storage/LngManager.h"
#include "worldmap/RTSArmyElement.h"

namespace {
// Keys other than "World" are names of nations and serve as names of flags as they are.
std::string flagOf(const std::string& throne) { return throne == "World" ? "neutral" : throne; }
}  // namespace

void PositionRow::describe(const Positions& positions, const std::string& positionKey) {
  title_.set(positions.getRTSPositionTitle(positionKey));
  description_.set(positions.getRTSPositionDesc(positionKey));
}

// --- All positions

RTSThronesPage::RTSThronesPage(Parent parent) : Piece(parent, Place::inside()) {
  candidates_.whenEmpty.set("NoCandidates"_t);
  positionList_.keepsPlace = candidates_.keepsPlace = true;
}

void RTSThronesPage::onShown() {
  const std::vector<std::string> thrones{"World", i.accounts.getPlayerNation()};
  menuList_.fill(thrones, [this](ThroneMenuItem& item, const std::string& key) {
    // The key is captured by value, because thrones is gone by the time somebody presses the item.
    item.bind(key, [this, key] { chooseThrone(key); });
  });
  // Comes after the menu is filled, since it marks the chosen one among the rows. The throne that
  // was chosen last is chosen again, as targetKey_ outlasts the hiding of the page.
  chooseThrone(targetKey_);
}

void RTSThronesPage::chooseThrone(const std::string& newKey) {
  targetKey_ = newKey;
  for (int n = 0; n < menuList_.count(); ++n) menuList_.row(n).chosen = menuList_.row(n).id() == newKey;
  fill();
}

void RTSThronesPage::fill() {
  Positions positions(i);
  // Not every server tells who comes next.
  for (Node* part : std::initializer_list<Node*>{&candidatesTitle_, &candidates_})
    part->show(positions.isTold(targetKey_));
  // The rows read positions by reference, which holds only while fill() runs; nothing that a row
  // keeps for later may refer to it.
  positionList_.fill(positions.under(targetKey_), [&](RTSPosition& row, const Positions::Position& position) {
    row.describe(positions, position.positionKey);
    row.holder.set(ownerOf(i, position.holder));
  });
  candidates_.fill(positions.candidates(targetKey_), [this](RTSPositionCandidate& row, FieldView player) {
    row.player.set(ownerOf(i, player));
  });
}

void RTSThronesPage::ThroneMenuItem::bound() {
  flag_.set(flagOf(id()));
  setCaption(Words::key(id()));
  label.setColour(look::ink);
}

// --- The player's own

RTSSelfPositionPage::RTSSelfPositionPage(Parent parent) : Piece(parent, Place::inside()) {
  positionList_.whenEmpty.set("NoPositions"_t);
  positionList_.keepsPlace = true;
}

void RTSSelfPositionPage::fill() {
  Positions positions(i);
  positionList_.fill(positions.own(), [&](RTSSelfPositionItem& row, const Positions::Position& position) {
    const std::string& throne = position.throneKey;
    row.describe(positions, position.positionKey);
    row.throne.set({.nation = flagOf(throne), .name = text(throne)});
  });
  std::string all;
  for (auto [bonus, title] : {std::pair{"money", "MoneyBonus"},
                              {"material", "MaterialBonus"},
                              {"atk", "AtkBonus"},
                              {"hp", "HpBonus"}})
    all +=
        (all.empty() ? "" : "   ") + text(title) + ' ' + getSignedPercentText(positions.total(bonus), i.lng);
  total_.set(all);
}
