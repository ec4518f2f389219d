#include "core/Ask.h"

#include "net/RemoteDatabaseX.h"

namespace {

// Who asks waits for as long as `held` is held: it goes when nothing is to come any more.
RoutineOf<Answer> askHolding(DataEngine& i, const Service& service, BSONObject parameters,
                             std::shared_ptr<void> held) {
  auto answer = std::make_shared<Answer>();
  std::weak_ptr<void> waiting = held;
  {
    RemoteDatabaseX::Options options;
    options.answer = [answer](BSONObject a, Handled) { *answer = std::move(a); };
    options.holds = std::move(held);
    if (!i.r.request(service, std::move(parameters), std::move(options))) co_return std::nullopt;
  }
  co_await until([&] { return answer->has_value() || waiting.expired(); });
  co_return std::move(*answer);
}

}  // namespace

RoutineOf<Answer> ask(DataEngine& i, const Service& service, BSONObject parameters) {
  return askHolding(i, service, std::move(parameters), std::make_shared<Waiting>(i.shell.wait()));
}

RoutineOf<Answer> askQuietly(DataEngine& i, const Service& service, BSONObject parameters) {
  return askHolding(i, service, std::move(parameters), std::make_shared<char>());
}
