#include "core/Ask.h"

#include "net/RemoteDatabaseX.h"

namespace {

// Who asks waits for as long as `held` is held: it goes when nothing is to come any more.
RoutineOf<Answer> askHolding(DataEngine& i, const Service& service, BSONObject parameters,
                             std::shared_ptr<void> held) {
  struct Come {
    Answer answer;
    Handled handled;  // once the asker goes on with it
  };
  auto come = std::make_shared<Come>();
  std::weak_ptr<void> waiting = held;
  {
    RemoteDatabaseX::Options options;
    options.answer = [asker = std::weak_ptr(come)](BSONObject answer, Handled handled) {
      if (auto here = asker.lock()) *here = {std::move(answer), std::move(handled)};
    };
    options.holds = std::move(held);
    if (!i.r.request(service, std::move(parameters), std::move(options))) co_return std::nullopt;
  }
  co_await until([&] { return come->answer.has_value() || waiting.expired(); });
  co_return std::move(come->answer);
}

}  // namespace

RoutineOf<Answer> ask(DataEngine& i, const Service& service, BSONObject parameters) {
  return askHolding(i, service, std::move(parameters), std::make_shared<Waiting>(i.shell.wait()));
}

RoutineOf<Answer> askQuietly(DataEngine& i, const Service& service, BSONObject parameters) {
  return askHolding(i, service, std::move(parameters), std::make_shared<char>());
}
