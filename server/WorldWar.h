// The war over the world's cities. Every eight hours each of them can be attacked for a while, at different times.
// Nothing happens by itself: whoever wants to know how the cities stand plays the war on to his time first.
//
//   WorldWar war(realm.store.change("worldWar"), tables, realm.random);
//   war.playOn(now);
//   for (const WorldWar::Outcome& outcome : war.outcomes) ...
//
// Its record holds `cities`, each as clients know it, and the points since the last election, of `players` by
// their uuid and of `brotherhoods` by their ubid.
//
// An army is a record: the player's `id`, his `ubid`, what others may know of him as `data`, `units`, and
// `deployMulti`: with so many illusions of itself it fights until the war ends.
#pragma once

#include "core/ArmyBonuses.h"
#include "engine/Random.h"
#include "server/Guards.h"

class WorldWar {
 public:
  static constexpr Value kPeriod = 8 * kHour;  // from one war over a city to the next

  // What a person can edit. The fields belong to whoever makes the object.
  struct Tables {
    FieldView cities, capitals, names;  // see Guards.h
    FieldView gameSettings;
  };

  // The end of a war in which somebody fought.
  struct Outcome {
    std::string city;
    Value time = 0;
    bool isConquered = false;
    BSONObject record;  // of the city, with everybody's points
  };

  WorldWar(Field record, const Tables& tables, Random& random);

  // Whether anything has happened since the record was played on.
  static bool isDue(FieldView record, Value now) { return !record || record["next"] <= now; }
  void playOn(Value now);
  std::vector<Outcome> outcomes;  // since this object was made

  // Begins a war at once; the next ones follow from there. False: there is one already.
  bool begin(const std::string& city, Value now);

  // Whether it can be attacked, after `playOn`.
  bool isOpen(const std::string& city) const { return record_["cities"][city]["isOpen"].b(); }
  // Joins the armies of its brotherhood, or fights whoever stands there, one after the other. False: too late.
  // Nobody fights himself: whom he has there from an earlier brotherhood comes over to him if he wins.
  bool deploy(const std::string& city, const BSONObject& army, Value now, const AttackerBonuses& own = {});

 private:
  struct City {
    std::string id;
    Field record;
    FieldView table;
  };

  void found(const std::string& id, FieldView city, Value firstWar);
  Value window(const City& city) const;
  FieldView setting(const City& city, std::string_view ofStar, std::string_view ofSpecial = {}) const;
  bool isSpecial(const City& city) const;

  Value nextStep(const City& city) const;
  void step(City& city);
  void open(City& city);
  void close(City& city);
  void sendGuard(City& city, Value now);

  void attack(City& city, BSONObject army, Value now, const AttackerBonuses& own = {});
  bool fight(City& city, Field attacker, Field defender, Value now, const AttackerBonuses& own);
  void score(City& city, FieldView army, Value killed);
  void payHolder(City& city);  // of a special city
  void settleOwners(City& city, Value now);
  City* find(const std::string& id);

  Field record_;
  Tables tables_;
  Random& random_;
  Guards guards_;
  std::vector<City> cities_;
};
