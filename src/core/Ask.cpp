#include "core/Ask.h"

#include "net/RemoteDatabaseX.h"

RoutineOf<std::optional<BSONObject>> ask(DataEngine& i, const Service& service, BSONObject parameters) {
  auto answer = std::make_shared<std::optional<BSONObject>>();
  std::weak_ptr<Waiting> cover;  // goes when nothing is to come any more
  {
    auto held = std::make_shared<Waiting>(i.shell.wait());
    cover = held;
    i.r.answer(service, [answer](BSONObject a, Handled) { *answer = std::move(a); });
    RemoteDatabaseX::Options options{.holds = std::move(held)};
    if (!i.r.request(service, std::move(parameters), std::move(options))) co_return std::nullopt;
  }
  co_await until([&] { return answer->has_value() || cover.expired(); });
  co_return std::move(*answer);
}
