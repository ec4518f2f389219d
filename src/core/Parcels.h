// Goods that leave with a request: what it costs to found a brotherhood, a donation, troops for a city far away.
// One step takes them and files the request with the player's data. A success brings what they were given for, a
// refusal brings them back whole; without an answer the request leaves again at the next start, on any device.
//
//   i.parcels.add(service::brotherhoodCreate, {.arrived = [this](FieldView, FieldView answer) { ... }});
//   i.parcels.send(service::brotherhoodCreate, {{good::material, price}}, "brotherhood", std::move(request));
//
// The server takes the same goods from the player whom it has stored (`server/Spending.h`), and gives him what they
// were for. The request's "syncKey" makes that it does so once.
#pragma once

#include "core/Cost.h"
#include "core/Feature.h"
#include "core/Goods.h"
#include "core/Notice.h"
#include "core/Refusal.h"
#include "net/Services.h"

class Parcels : public Feature {
 public:
  using End = std::function<void(FieldView request, FieldView answer)>;
  struct Ends {
    End arrived;
    End refused = nullptr;    // the goods are back. None: the player reads the server's reason
    bool tellsPrice = false;  // at once, to a server that doesn't take it with the request
  };

  explicit Parcels(DataEngine& i) : Feature(i, "parcels") {}

  void add(const Service& service, Ends ends);  // by the rules of its feature, before the game starts

  // Under the waiting cover. One for the same service is on its way at a time. `left` is told when the goods have left:
  // the server has to know first what the player has.
  Refusal send(const Service& service, const Cost& goods, Goods::Why why, BSONObject request,
               std::function<void()> left = nullptr);
  Notice<const Refusal&> stayed;  // it hasn't left after all: the server has told that he has less by now
  bool isUnderway(const Service& service) const;

  void start() override;  // those without an answer leave again

 private:
  Field filed();
  void pack(const Service& service, const Cost& goods, Goods::Why why, BSONObject request);
  void deliver(const std::string& key, bool isNew);
  void end(const std::string& key, FieldView answer);
  void tellPrice(const std::string& key, FieldView parcel);

  std::map<std::string_view, std::pair<const Service*, Ends>> kinds_;
  std::map<std::string_view, int> leaving_;  // by service: those for which the goods are still here
};
