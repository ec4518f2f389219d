// A policy or a piece of equipment of the king: what it gives, and what makes it better. It looks its record up each
// time, so that it may be kept.
//
//   Advantage policy(i, king::policy, "cnCiv");
//   if (Refusal why = policy.upgrade(attribute::main)) ...
#pragma once

#include "core/Cost.h"
#include "core/KingKind.h"
#include "core/Refusal.h"
#include "core/TimedWork.h"

// Each has two, and both have levels. A higher one takes goods, and time: of a kind, one advantage at a time is under
// way, with one attribute.
struct Attribute {
  std::string_view name, text;  // in requests, and the key of its title
  std::string_view level;       // of the advantage
  int lastLevel;
  std::string_view rows;  // of the kind's settings: what each level takes and gives

  // In the kind's record: the upgrade under way, to which advantage and to which level it belongs.
  TimedWork work;
  std::string_view advantage, nextLevel;
};

namespace attribute {
inline constexpr Attribute main{"main",       "MainAttr",
                                "mainLv",     25,
                                "mainAttrLv", {"upgrading", "upgradeUntil", &SyncMarks::setKingData},
                                "harvestID",  "harvestLv"};
// A buff that is drawn. It is worth a part of the main one.
inline constexpr Attribute attached{
    "attach",          "AttachAttr",
    "attachLv",        5,
    "secondAttrLv",    {"attachUpgrading", "attachUpgradeUntil", &SyncMarks::setKingData},
    "attachHarvestID", "attachHarvestLv"};
inline constexpr std::array all{&main, &attached};
}  // namespace attribute

class Advantage {
 public:
  Advantage(DataEngine& i, const KingKind& kind, std::string id) : id(std::move(id)), i_(i), kind_(&kind) {}

  std::string id;
  const KingKind& kind() const { return *kind_; }
  bool isKnown() const { return kind_->has(id) && row(); }  // also to the server's settings

  Value level(const Attribute& attribute) const;
  Value nextLevel(const Attribute& attribute) const;
  // Of the main attribute: 1 to 5. 0: it has none.
  int quality(const Attribute& attribute, Value level) const;
  int quality() const { return quality(attribute::main, level(attribute::main)); }

  // --- What it gives
  struct Buff {
    std::string name;  // none: it gives nothing
    Value percent = 0;
  };
  Buff buff(const Attribute& attribute) const { return buff(attribute, level(attribute)); }
  Buff buff(const Attribute& attribute, Value level) const;
  Value share() const;  // how much of the main buff the attached one is worth, in percent

  // --- The next level
  Cost cost(const Attribute& attribute) const;
  Value seconds(const Attribute& attribute) const;
  Refusal whyNotUpgrade(const Attribute& attribute) const;
  Refusal upgrade(const Attribute& attribute);
  std::vector<Lot> toBuy() const;  // what is missing for the main one, and can be had for gems

  const Attribute* running() const;  // the one that is under way; none: this advantage isn't
  Value until() const;               // its end

  // --- The attached buff
  int qualityForAttached() const;  // that the main attribute needs first
  Refusal whyNoAttached() const;
  Value drawPrice() const;                 // in gems
  std::vector<std::string> draws() const;  // what can be drawn
  void draw();

 private:
  FieldView config() const;
  FieldView row() const { return config()[kind_->advantageRows][id]; }
  FieldView levelRow(const Attribute& attribute, Value level) const;
  Value effect(const Attribute& attribute, Value level) const {
    return levelRow(attribute, level)["effect"].GetNumber();
  }

  DataEngine& i_;
  const KingKind* kind_;
};

Value priceOfKingItems(const DataEngine& i, const std::vector<Lot>& lots);  // in gems

void checkAdvantages(DataEngine& i);  // ends the upgrades that are due
void addAdvantages(DataEngine& i);    // what gems buy for them
