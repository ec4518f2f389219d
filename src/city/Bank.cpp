/*
 * Starts a money print and pays it out once its time is over. The sum is stored in the record at
 * the start, so a bonus that changes meanwhile does not touch it.
 */
#include "city/Bank.h"

#include "core/BuffManager.h"
#include "core/Deeds.h"
#include "core/Goods.h"
#include "storage/Database.h"
#include "storage/LngManager.h"

Refusal Bank::whyNotPrint() const {
  if (kind() != kind::bank || lv() < 1) return {Refusal::gone};
  if (isPrinting()) return {.reason = Refusal::upgrading, .key = "BankIsBusy"};
  return {};
}

bool Bank::print() {
  if (whyNotPrint()) return false;
  Value seconds = scaled(duration, i_.bm.getKingAlchemyTimeBuff());
  // The bonus is a share on top: 0.5 turns 1000 into 1500.
  Value money = scaled(level(lv())["print"].GetNumber(), 1 + i_.bm.getAlchemyBroBuff());
  Field record = change();
  record["harvestMoney"] = money;
  kMoneyPrint.start(i_, record, seconds);
  i_.deeds.did(deed::print);
  return true;
}

bool Bank::checkHarvest() {
  // Finishing comes before paying; a print that is not done pays nothing.
  if (!kMoneyPrint.finish(i_, change())) return false;
  i_.goods.gain({{&good::money, "", record()["harvestMoney"].GetNumber()}}, "print", Goods::Telling::lost);
  i_.shell.toast(i_.lng.getText("Finished", {i_.lng.getText("Alchemy")}), "gold");
  return true;
}
