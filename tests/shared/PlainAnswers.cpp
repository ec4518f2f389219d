#include "tests/shared/PlainAnswers.h"

#include "server/Call.h"

namespace {

struct Row {
  const Service& service;
  std::vector<std::string_view> leftOut;  // "*" stands for each member
};

const Row kLeftOut[] = {
    {service::getKeys, {"request"}},
    {service::uploadCityBattleDetails, {"request"}},
};

void leaveOut(Field answer, std::string_view path) {
  const size_t dot = path.find('.');
  const std::string_view name = path.substr(0, dot);
  if (dot == std::string_view::npos) {
    answer.RemoveField(name);
  } else if (name == "*") {
    for (Field member : answer) leaveOut(member, path.substr(dot + 1));
  } else if (answer.HasField(name)) {
    leaveOut(answer[name], path.substr(dot + 1));
  }
}

}  // namespace

void answerPlainly(Realm& realm) {
  for (const Row& row : kLeftOut) {
    auto& work = realm.services.at(row.service.name);
    work = [&row, work](Call& call) {
      BSONObject answer = work(call);
      if (answer["request"] != "failed")
        for (std::string_view path : row.leftOut) leaveOut(answer, path);
      return answer;
    };
  }
}
