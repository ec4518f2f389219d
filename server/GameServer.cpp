/*
 * Puts the server together and runs its single loop. Connections hand request bodies to Requests,
 * and the loop alternates between taking in what has come and answering one request, so neither
 * starves the other. Features enter their services in the realm before the loop starts, and work
 * posted from other threads passes through the same io_context, so the realm is used by one thread
 * at a time.
 */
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
  // Checked while the members are being built, before the realm gets the path.
  if (std::filesystem::is_directory(tables)) return tables;
  throw std::runtime_error("there is no folder " + tables.string());
}

constexpr std::chrono::milliseconds kLongestTaking{2};
constexpr size_t kMostWaiting = 3000;  // requests; then others are taken one by one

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
        requests(realm, files, options.knownAs, options.patience),
        port(
            io, options.address, portFor(options, lock.last()), {options.idle, options.strangerIdle},
            [this](Connection& from, std::string body) { requests.take(from, std::move(body)); },
            [this](std::string_view begunBody) { return requests.takesLong(begunBody); }),
        chat(realm, io, options.address, {options.lineIdle, options.strangerIdle, true}),
        map(realm, io, options.address, {options.lineIdle, options.strangerIdle, true}) {
    auto players = options.data / "players";
    std::filesystem::create_directories(players);
    std::filesystem::permissions(players, std::filesystem::perms::owner_all);
    for (auto* add : kFeatures) add(realm);
    // Saving once now shows at the start, not after the first request, that the folder can't be
    // written.
    if (!realm.store.save()) throw std::runtime_error("the server can't write its data");
    // Told last: whoever reads the address finds a server whose features are all there.
    lock.tell(port.address());
  }

  // Not for long, as somebody may wait for an answer. True: that was all.
  bool takeWhatHasCome() {
    const auto until = std::chrono::steady_clock::now() + kLongestTaking;
    do {
      // Runs one handler that is ready and never waits; 0 means that none was.
      if (io.poll_one() == 0) return true;
    } while (requests.count() < kMostWaiting && std::chrono::steady_clock::now() < until);
    return false;
  }

  // The order of the members matters, as they are built from the top and end from the bottom. The
  // lock comes first, so a second server throws before its realm opens the data, and it is
  // released only after everything else has ended. The port comes after the requests that its
  // callbacks use.
  FolderLock lock;
  Realm realm;
  ServedFiles files{realm};
  asio::io_context io{1};
  Requests requests;  // ends before `io`, whose connections it holds
  Port port;
  ChatLine chat;
  MapLine map;
};

GameServer::GameServer(const Options& options, Log& log) : my_(std::make_unique<Parts>(options, log)) {}

GameServer::~GameServer() = default;

std::string GameServer::address() const { return my_->port.address(); }

int GameServer::port() const { return my_->port.number(); }

void GameServer::run() {
  // Without this guard the io_context would stop as soon as it had nothing to do, and the loop
  // would end with it.
  auto forever = asio::make_work_guard(my_->io);
  while (!my_->io.stopped()) {
    const bool isAll = my_->takeWhatHasCome();
    // Sleeps in run_one only if there was nothing to answer, everything that had come was taken,
    // and catchUp had nothing to do either. If taking was cut short, the loop goes round again
    // instead.
    if (!my_->requests.answerNext() && isAll && !my_->requests.catchUp()) my_->io.run_one();
    my_->realm.tables.dropReplaced();  // between two events nobody walks through a table
  }
}

void GameServer::stop() { my_->io.stop(); }

// The work runs inside poll_one or run_one on the loop's thread, and what it changed is saved
// right after it.
void GameServer::post(std::function<void(Realm&)> work) {
  asio::post(my_->io, [this, work = std::move(work)] {
    work(my_->realm);
    my_->realm.store.save();
  });
}
