#include "core/Ask.h"

#include "net/RemoteDatabaseX.h"

RoutineOf<std::optional<BSONObject>> ask(DataEngine& i, const Service& service, BSONObject parameters) {
  struct Come {
    std::optional<BSONObject> answer;
    Handled handled;  // once the asker goes on with it
  };
  auto come = std::make_shared<Come>();
  std::weak_ptr<Waiting> cover;  // goes when nothing is to come any more
  {
    auto held = std::make_shared<Waiting>(i.shell.wait());
    cover = held;
    i.r.answer(service, [asker = std::weak_ptr(come)](BSONObject answer, Handled handled) {
      if (auto here = asker.lock()) *here = {std::move(answer), std::move(handled)};
    });
    RemoteDatabaseX::Options options{.holds = std::move(held)};
    if (!i.r.request(service, std::move(parameters), std::move(options))) co_return std::nullopt;
  }
  co_await until([&] { return come->answer.has_value() || cover.expired(); });
  co_return std::move(come->answer);
}
