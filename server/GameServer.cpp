#include "server/GameServer.h"

#include "net/Address.h"
#include "server/ChatLine.h"
#include "server/Features.h"
#include "server/FolderLock.h"
#include "server/MapLine.h"
#include "server/Port.h"
#include "server/Requests.h"
#include "server/ServedFiles.h"

namespace {

// clang-format off
constexpr void (*kFeatures[])(Realm&) = {
    addControls,
    addAccounts,
    addHeartbeats,
    addMail,
    addRanks,
    addSamples,
    addTranslations,
    addBattle,
    addMatches,
    addAttacks,
    addShields,
    addLadder,
    addExpedition,
    addQuests,
    addSocial,
    addBrotherhood,
    addBrotherhoodArmy,
    addBrotherhoodWar,
    addNation,
    addCouncil,
    addWorldMap,
    addSignIn,
};
// clang-format on

const std::filesystem::path& folder(const std::filesystem::path& tables) {
  if (std::filesystem::is_directory(tables)) return tables;
  throw std::runtime_error("there is no folder " + tables.string());
}

// On any free port a server listens where the last one did: those who still play look for it there.
int portFor(const GameServer::Options& options, const std::string& last) {
  auto address = Address::read(last);
  if (options.port != 0 || !address) return options.port;
  return Port::freeNumber(options.address, address->port);
}

}  // namespace

struct GameServer::Parts {
  Parts(const Options& options, Log& log)
      : lock(options.data),
        realm(options.data, folder(options.tables), options.clock, log),
        requests(realm, files, options.knownAs),
        port(
            io, options.address, portFor(options, lock.last()), {options.idle, options.strangerIdle},
            [this](Connection& from, std::string_view body) { requests.take(from, body); },
            [this](std::string_view begunBody) { return requests.takesLong(begunBody); }),
        chat(realm, io, options.address, {options.lineIdle, options.strangerIdle, true}),
        map(realm, io, options.address, {options.lineIdle, options.strangerIdle, true}) {
    auto players = options.data / "players";
    std::filesystem::create_directories(players);
    std::filesystem::permissions(players, std::filesystem::perms::owner_all);
    for (auto* add : kFeatures) add(realm);
    if (!realm.store.save()) throw std::runtime_error("the server can't write its data");
    lock.tell(port.address());
  }

  FolderLock lock;
  Realm realm;
  ServedFiles files{realm};
  Requests requests;
  asio::io_context io{1};
  Port port;
  ChatLine chat;
  MapLine map;
};

GameServer::GameServer(const Options& options, Log& log) : my_(std::make_unique<Parts>(options, log)) {}

GameServer::~GameServer() = default;

std::string GameServer::address() const { return my_->port.address(); }

int GameServer::port() const { return my_->port.number(); }

void GameServer::run() {
  auto forever = asio::make_work_guard(my_->io);
  while (!my_->io.stopped()) {
    if (my_->io.poll_one() == 0 && !my_->requests.catchUp()) my_->io.run_one();
    my_->realm.tables.dropReplaced();  // between two events nobody walks through a table
  }
}

void GameServer::stop() { my_->io.stop(); }

void GameServer::post(std::function<void(Realm&)> work) {
  asio::post(my_->io, [this, work = std::move(work)] {
    work(my_->realm);
    my_->realm.store.save();
  });
}
