#include "core/Absence.h"

namespace {

constexpr Value kSecond = 1000, kMinute = 60'000;

struct Span {
  Value from, to;
  Value in(Value unit) const { return std::max<Value>(0, to - from) / unit; }
  Span common(Span other) const { return {std::max(from, other.from), std::min(to, other.to)}; }
};

// The absence, and `boost` times that part of it in which the resource's boost ran.
Value boosted(FieldView db, std::string_view resource, Value boost, Span away, Value unit) {
  Value doubleUntil = db["playerInfo"][resource]["doubleUntil"].GetNumber();
  return away.in(unit) + boost * away.common({away.from, doubleUntil}).in(unit);
}

// A policy adds its percentage of the time in which it was in force.
Value policy(FieldView db, std::string_view name, Span away) {
  FieldView policy = db["councils"]["current"]["policies"][name];
  Span force{policy["funcStart"].GetNumber(), policy["funcEnd"].GetNumber()};
  return safeMultiply(away.common(force).in(kMinute), policy["funcNum"].GetNumber()) / 100;
}

}  // namespace

Value getMoneyOfflineMinutes(FieldView db, Value offline, Value online) {
  Span away{offline, online};
  return boosted(db, "money", 1, away, kMinute) + policy(db, "policy12", away);
}

Value getMaterialOfflineMinutes(FieldView db, Value offline, Value online) {
  Span away{offline, online};
  return boosted(db, "material", 1, away, kMinute) + policy(db, "policy10", away);
}

Value getCivResOfflineMinutes(FieldView db, Value offline, Value online) {
  return boosted(db, "civilizationRes", 2, {offline, online}, kMinute);
}

Value getTimeSandOfflineSeconds(FieldView db, Value offline, Value online) {
  return boosted(db, "timeSand", 2, {offline, online}, kSecond);
}
