// The player's brotherhood. Its record is the server's: the game asks for each change and shows what comes back.
//
// Who asks for something gets a refusal at once, or none, and the cover waits. The player reads what the server
// refuses, and `changed` tells when the record is another.
//
//   u.refused(i.brotherhood.promote(memberID));
#pragma once

#include "brotherhood/BroBarrack.h"
#include "brotherhood/BroBuff.h"
#include "brotherhood/BrotherhoodWar.h"
#include "core/Ask.h"
#include "core/BroRecord.h"
#include "core/BroRights.h"
#include "core/Feature.h"
#include "core/Notice.h"
#include "inventory/Stock.h"

class BrotherhoodRules : public Feature {
 public:
  explicit BrotherhoodRules(DataEngine& i);
  ~BrotherhoodRules() override;

  void addPanels(UIEngine& u) override;
  void frame(double) override;

  Notice<> changed;  // the record, or whether there is one

  // --- His brotherhood, as it is now. See core/Membership.h for who he is in it.
  FieldView record() const;  // nothing: he is in none
  float levelProgress() const;
  std::vector<FieldView> members(MembersBy by = MembersBy::contribution) const;  // their keys are their uuids
  std::vector<FieldView> applicants() const;                                     // theirs too
  std::vector<BroBuff> buffs() const;                                            // in their order
  Stock& stock() { return *stock_; }  // what the inventory's panel shows of it
  BroBarrack barrack;
  BrotherhoodWar war;
  Refusal whyNot(const BroRight& right, std::string_view target = {}) const;

  // --- Who is in none
  struct Founding {
    std::string name, icon, desc;
  };
  static constexpr size_t kLongestName = 18, kLongestAnnouncement = 100;
  static constexpr int kIcons = 22;  // "bro1" to "bro22"
  Cost createPrice() const;
  Refusal create(const Founding& founding);

  // The answer's "brotherhoodData" is a list of summaries. None: it has failed, and the player has read why.
  RoutineOf<Answer> getList();
  RoutineOf<Answer> search(std::string name);
  Refusal apply(const std::string& ubid);
  bool hasApplied(const std::string& ubid) const { return applied_.contains(ubid); }

  // --- Members
  Refusal accept(const std::string& applicantID);
  Refusal decline(const std::string& applicantID);
  Refusal promote(const std::string& memberID);  // a member to officer, an officer to president
  Refusal demote(const std::string& memberID);
  Refusal kick(const std::string& memberID);
  Refusal quit();
  Refusal announce(const std::string& announcement);

  // --- Treasury
  std::vector<Lot> donatable() const;  // all that he owns of what can be given; the four resources also at 0
  Value coinsFor(const std::vector<Lot>& goods) const;
  Refusal donate(const std::vector<Lot>& goods);
  Refusal upgradeBuff(const std::string& index);

  // Any change of the record: the request under its own "syncKey", the waiting cover, the answer's new record.
  // Those above are made of it.
  Refusal change(const BroRight& right, const Service& service, BSONObject parameters,
                 std::string_view target = {}, std::function<void()> done = {});
  // The same for who waits for it, and has checked the right. True: it is done.
  RoutineOf<bool> request(const Service& service, BSONObject parameters);

 private:
  void send(const Service& service, BSONObject parameters, std::function<void()> done);
  Answer takeList(Answer answer);
  void founded(FieldView record);
  void donated(FieldView request);

  const std::unique_ptr<Stock> stock_;
  std::set<std::string> applied_;
  std::string seen_;  // which record was last told
};
