/*
 * Asks the server for the rankings, keeps the lists by name and tells those connected to `told`
 * whenever some have been taken in.
 */
#include "core/Ranks.h"

#include "core/Accounts.h"
#include "core/Band.h"
#include "engine/Platform.h"
#include "net/RemoteDatabaseX.h"

Value rankPays(FieldView control, Value place, std::string_view what) {
  constexpr int kLast = 16;
  int band = bandBetween(control, "rank", place);
  // Place 1 with "Gem" reads "rank1Gem" if band 1 holds it; a band of 0 means that none fits, and
  // reads "rank16Gem".
  return control["rank" + std::to_string(band ? band : kLast) + std::string(what)].GetNumber();
}

Ranks::Ranks(DataEngine& i) : i_(i) {
  i.r.fields(service::getRank, [this](BSONObject& body) {
    body["v3"] = true;
    body["nation"] = i_.accounts.getPlayerNation();
  });
  i.r.answer(service::getRank, [this](BSONObject answer, Handled) {
    if (answer["request"] != "success") return i_.platform.log.info("getRank 返回失败");
    take(answer);
  });
}

void Ranks::ask() { i_.r.request(service::getRank); }

void Ranks::take(FieldView lists) {
  for (auto [name, list] : lists) lists_[name] = list;
  told();
}

std::optional<Value> Ranks::playerHonorRank() const {
  FieldView rank = lists_["playerHonorRank"];
  // A place not told yet gives nothing, rather than 0.
  if (!rank.IsNumber()) return {};
  return rank.GetNumber();
}
