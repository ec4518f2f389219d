#include "worldmap/RTSThroneUI.h"

#include "core/Accounts.h"
#include "core/Format.h"
#include "storage/LngManager.h"

void RTSPosition::bind(const Positions& positions, const Positions::Position& position) {
  title_.set(positions.getRTSPositionTitle(position.positionKey));
  description_.set(positions.getRTSPositionDesc(position.positionKey));
  holder_.set(PlayerLine::read(position.holder));
}

// --- All positions

RTSThronesPage::RTSThronesPage(Parent parent) : Piece(parent, Place::inside()) {
  candidates_.whenEmpty.set("NoCandidates"_t);
  positionList_.keepsPlace = candidates_.keepsPlace = true;
}

void RTSThronesPage::onShown() {
  const std::vector<std::string> thrones{"World", i.accounts.getPlayerNation()};
  menuList_.fill(thrones, [this](ThroneMenuItem& item, const std::string& key) {
    item.bind(key, [this, key] { chooseThrone(key); });
  });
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
  positionList_.fill(positions.under(targetKey_), [&](RTSPosition& row, const Positions::Position& position) {
    row.bind(positions, position);
  });
  candidates_.fill(positions.candidates(targetKey_), [](RTSPositionCandidate& row, FieldView player) {
    row.player.set(PlayerLine::read(player));
  });
}

void RTSThronesPage::ThroneMenuItem::bound() {
  flag_.set(id() == "World" ? "neutral" : id());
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
  positionList_.fill(positions.own(), [&](RTSPosition& row, const Positions::Position& position) {
    row.bind(positions, position);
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
