/*
 * Works out what a policy or piece of equipment of the king gives and what its next level takes,
 * and runs its upgrades. upgrade either refuses, or spends the goods and starts a timer in the
 * kind's record; checkAdvantages later finds that timer over, clears the entry and raises the
 * level. Since nothing but the id is kept, each answer is read from the database again.
 * addAdvantages registers what gems can buy here, and its callbacks rebuild the advantage from the
 * fields of the request.
 */
#include "king/Advantage.h"

#include "core/ByLevel.h"
#include "core/GemPrices.h"
#include "core/GemUsage.h"
#include "core/Goods.h"
#include "core/Sync.h"
#include "engine/Platform.h"
#include "king/KingRules.h"
#include "storage/Database.h"

namespace {

// Quality 0, which stands for none, is read as 1, so the index can't go below the first name;
// quality 3 reads entry 2.
std::string_view qualityName(int quality) {
  return kQualities[static_cast<size_t>(std::max(1, quality)) - 1];
}

// A request with an unknown type yields a policy with an empty id, for which running() finds
// nothing.
Advantage advantageOf(DataEngine& i, FieldView info) {
  const KingKind* kind = findKingKind(info["type"].str());
  return {i, kind ? *kind : king::policy, kind ? info["advantageID"].str() : ""};
}

// The upgrade that a request wants to see finished; nothing if another one is under way by now.
const Attribute* runningOf(DataEngine& i, FieldView info) {
  const Attribute* running = advantageOf(i, info).running();
  return running && info["attrType"] == running->name ? running : nullptr;
}

}  // namespace

FieldView Advantage::config() const { return kind_->config(i_.d.db); }

FieldView Advantage::levelRow(const Attribute& attribute, Value level) const {
  return byLevel(config()[attribute.rows], "lv", level);
}

Value Advantage::level(const Attribute& attribute) const {
  // A stored 0 counts as level 1 and a main level of 30 as 25, so the row lookups and the star
  // arithmetic of the callers stay in range.
  return std::clamp<Value>(kind_->record(FieldView(i_.d.db))[id][attribute.level].GetNumber(), 1,
                           attribute.lastLevel);
}

// At the last level this returns that same level. Callers compare it with level() to learn that
// there is no next one.
Value Advantage::nextLevel(const Attribute& attribute) const {
  return std::min<Value>(level(attribute) + 1, attribute.lastLevel);
}

int Advantage::quality(const Attribute& attribute, Value level) const {
  return getQuality({nullptr, levelRow(attribute, level)["quality"].str()});
}

// --- What it gives

Value Advantage::share() const { return effect(attribute::attached, level(attribute::attached)); }

Advantage::Buff Advantage::buff(const Attribute& attribute, Value itsLevel) const {
  if (!isKnown()) return {};
  const Value percent = effect(attribute, itsLevel);
  // Attributes are told apart by address, so callers must pass the objects of the attribute
  // namespace and not copies of them.
  if (&attribute == &attribute::main) return {row()["fixedBuff"].str(), percent};
  std::string drawn = kind_->record(FieldView(i_.d.db))[id]["attachBuffType"].str();
  if (drawn.empty()) return {};
  const Value main = effect(attribute::main, level(attribute::main));
  // The level passed in sets only the share; the main buff counts with its present level. With a
  // main effect of 10 and a share of 40, this is 10 scaled by 0.4, so 4. A tiny share still gives
  // 1.
  return {std::move(drawn), std::max<Value>(1, scaled(main, static_cast<float>(percent) / 100))};
}

// --- The next level

Cost Advantage::cost(const Attribute& attribute) const {
  FieldView next = levelRow(attribute, nextLevel(attribute));
  // The attached attribute takes one sort of goods, named by the row of its next level: either the
  // kind's jewel, which has no item name, or one of its materials.
  if (&attribute == &attribute::attached) {
    const std::string item = next["itemType"].str();
    if (item == kind_->jewel.name) return {{kind_->jewel, next["needNumber"]}};
    return {{kind_->material, item, next["needNumber"]}};
  }
  std::string quality = next["quality"].str();
  Cost cost{{good::palaceLevel, next["unlockPalace"]}, {good::sceptre, quality, next["needSceptreNumber"]}};
  // The base names come from the advantage's own row and the quality from the row of the level,
  // joined into one item name. All three materials are needed in the same number.
  for (const char* material : {"itemType1", "itemType2", "itemType3"})
    cost.add({kind_->material, row()[material].str() + quality, next["needItemNumber"]});
  return cost;
}

Value Advantage::seconds(const Attribute& attribute) const {
  return levelRow(attribute, nextLevel(attribute))["time"].GetNumber();
}

// The order decides which reason the player gets: missing settings first, missing goods last. At
// the last level nextLevel stays put, so its row is still found and the second test can answer.
Refusal Advantage::whyNotUpgrade(const Attribute& attribute) const {
  if (!isKnown() || !levelRow(attribute, nextLevel(attribute))["time"].IsNumber()) return {Refusal::gone};
  if (level(attribute) == attribute.lastLevel) return {Refusal::lastLevel};
  if (&attribute == &attribute::attached)
    if (Refusal why = whyNoAttached()) return why;
  FieldView record = kind_->record(FieldView(i_.d.db));
  // Both timers count, whichever advantage they belong to, so a running attached upgrade also
  // blocks a main one of the same kind.
  for (const Attribute* any : attribute::all)
    if (any->work.isRunning(record)) return {.reason = Refusal::upgrading, .key = "KingIsBusy"};
  return i_.goods.lacking(cost(attribute));
}

Refusal Advantage::upgrade(const Attribute& attribute) {
  if (Refusal why = whyNotUpgrade(attribute)) return why;
  i_.goods.spend(cost(attribute), "upgradeKingAdvantage", [&] {
    // Only the target and the timer are written here. The level itself stays as it is until
    // checkAdvantages, so nextLevel and seconds still refer to the step that was paid for.
    Field record = kind_->record(Field(i_.d.db));
    record[attribute.advantage] = id;
    record[attribute.nextLevel] = nextLevel(attribute);
    attribute.work.start(i_, record, seconds(attribute));
  });
  return {};
}

const Attribute* Advantage::running() const {
  FieldView record = kind_->record(FieldView(i_.d.db));
  // The timer is shared by the whole kind, so the record must also name this advantage. An empty
  // id is ruled out because the record holds an empty name once an upgrade has ended.
  for (const Attribute* attribute : attribute::all)
    if (!id.empty() && attribute->work.isRunning(record) && record[attribute->advantage] == id)
      return attribute;
  return nullptr;
}

Value Advantage::until() const {
  const Attribute* attribute = running();
  return attribute ? kind_->record(FieldView(i_.d.db))[attribute->work.until].GetNumber() : 0;
}

std::vector<Lot> Advantage::toBuy() const {
  if (!isKnown()) return {};
  std::vector<Lot> missing = i_.goods.missing(cost(attribute::main));
  // Lots with another kind of price are dropped, so buying all that is returned may still leave
  // the upgrade refused.
  std::erase_if(missing, [](const Lot& lot) { return lot.good->price != Good::Price::taken; });
  return missing;
}

Value priceOfKingItems(const DataEngine& i, const std::vector<Lot>& lots) {
  Value price = 0;  // what 100 cost is a setting for each quality
  for (const Lot& lot : lots) {
    std::string setting(lot.good == &good::sceptre ? "sceptre" : "kingItem");
    FieldView rate =
        i.d.db["gameSettings"]["shopControl"]["gemAddon"][setting.append(qualityName(getQuality(lot)))];
    if (!rate.IsNumber()) return Cost::unknown;
    // At a setting of 50, 30 pieces come to 15 gems. A single piece comes to 0.5, which the
    // minimum below lifts to 1. No lots at all cost 0, and one lot without a setting makes the
    // whole price unknown.
    double gems = static_cast<double>(rate.GetNumber()) / 100 * static_cast<double>(lot.amount);
    price = safeAdd(price, std::max<Value>(1, roundEven(gems)));
  }
  return price;
}

void checkAdvantages(DataEngine& i) {
  for (const KingKind* kind : kingKinds())
    for (const Attribute* attribute : attribute::all) {
      Field record = kind->record(Field(i.d.db));
      if (!attribute->work.finish(i, record)) continue;
      // The id is copied before the record is cleared, as the level and the toast below still need
      // it.
      std::string id = record[attribute->advantage].str();
      record[attribute->advantage] = "";
      record[attribute->nextLevel] = 1;
      if (kind->has(id) && record[id].IsObject()) {
        record[id][attribute->level] =
            std::min<Value>(Advantage(i, *kind, id).level(*attribute) + 1, attribute->lastLevel);
        i.shell.toast(i.lng.getText("Finished", {i.lng.getText(id + "Name")}), "gold");
      } else {
        i.platform.log.fail("an unknown advantage of the king was upgraded: " + id);
      }
      // This has to follow the new level, or the slots would add up the old one.
      i.king.slots.updateKingBuff();
      i.d.syncLocalDB();
    }
}

// --- The attached buff

int Advantage::qualityForAttached() const {
  return quality(attribute::main, config()["attachBuffMinLv"].GetNumber());
}

Refusal Advantage::whyNoAttached() const {
  if (level(attribute::main) >= config()["attachBuffMinLv"]) return {};
  std::string quality = "Quality" + std::string(qualityName(qualityForAttached()));
  return {.reason = Refusal::locked, .key = "NeedQualityHint", .value = i_.lng.getText(quality)};
}

Value Advantage::drawPrice() const { return Cost::Price(config()["randomBuffPrice"]).amount; }

std::vector<std::string> Advantage::draws() const {
  std::vector<std::string> names;
  // A name must be in the settings and also among the kind's own buffs; others are never drawn.
  for (FieldView name : config()["buffTypes"])
    if (std::ranges::find(kind_->buffs, name.str()) != kind_->buffs.end()) names.push_back(name.str());
  return names;
}

// At least one name must be left to draw, which the "randomAttr" entry below checks in its valid
// callback. A buff drawn earlier is overwritten.
void Advantage::draw() {
  std::vector<std::string> names = draws();
  auto drawn = static_cast<size_t>(i_.random.below(std::ssize(names)));
  kind_->record(Field(i_.d.db))[id]["attachBuffType"] = names.at(drawn);
  i_.sync.setKingData();
  i_.king.slots.updateKingBuff();
}

void addAdvantages(DataEngine& i) {
  using Event = GemPurchase::Event;
  i.gemUsage.add(
      {.mode = "finishAdvantage",
       .valid =
           [&i](FieldView info) {
             // An upgrade that has ended, or given way to another, fails here. until() is 0 when
             // nothing runs, and the strict comparison keeps the time to be priced above zero.
             return runningOf(i, info) && advantageOf(i, info).until() > i.d.serverTime;
           },
       .price =
           [&i](FieldView info) { return calcTimeToGem(i, advantageOf(i, info).until() - i.d.serverTime); },
       .effect =
           [&i](FieldView info) {
             constexpr Value kLongAgo = 1;  // so it ends with the next look
             Field record = advantageOf(i, info).kind().record(Field(i.d.db));
             // The running timer gets an end in the distant past, and checkAdvantages then
             // finishes it in the usual way. runningOf must find an upgrade here, which valid has
             // established.
             runningOf(i, info)->work.startUntil(i, record, kLongAgo);
           },
       .event =
           [](FieldView info) {
             return Event{"gemFinishAdvantage", info["advantageID"].str(),
                          info["attrType"] == "main" ? 1 : 2};
           }});
  i.gemUsage.add({.mode = "randomAttr",
                  .valid =
                      [&i](FieldView info) {
                        Advantage advantage = advantageOf(i, info);
                        return advantage.isKnown() && !advantage.whyNoAttached() &&
                               !advantage.draws().empty();
                      },
                  .price = [&i](FieldView info) { return advantageOf(i, info).drawPrice(); },
                  .effect = [&i](FieldView info) { advantageOf(i, info).draw(); },
                  .event =
                      [](FieldView info) {
                        return Event{"gemRandomAttr", info["advantageID"].str(), 1};
                      }});
  i.gemUsage.add(GemMissing{.mode = "buyKingMainAttrItems", .price = [&i](const std::vector<Lot>& lots) {
                              return priceOfKingItems(i, lots);
                            }});
}
