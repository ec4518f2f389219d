/*
 * Sends queued commands to the server one at a time and gives their answers to handlers. In each
 * step the running exchange is looked at first, then the front command is sent if nothing is on
 * its way, then answers and files are worked off. A command stays at the front while it is sent,
 * so a lost connection just sends it again; it leaves the queue when its reply is accepted or when
 * it is given up. The first four commands build the session on which the later ones rest.
 * Stopping, or a closed server, releases what waiting commands hold.
 */
#include "net/RemoteDatabaseX.h"

#include "net/Masked.h"
#include "net/PublicKey.h"
#include "storage/LngManager.h"

namespace {

constexpr int kSilentSteps = 600;
// Both are exceeded before anything stops: the sixth silence of the gateway does it, and the
// fifteenth failure in a row.
constexpr int kMostSilentGateways = 5, kMostFailures = 14;
constexpr double kPause = 3;

// Some answers need no word to be a success.
bool hasSucceeded(const Service& asked, FieldView answer) {
  // If either field is there, only the word "success" counts, so a failReason without "request" is
  // a failure.
  if (answer.HasField("request") || answer.HasField("failReason")) return answer["request"] == "success";
  return asked == service::getKeys ? !answer["permKey"].text().empty()
                                   : (asked.identity & service::wordless) != 0;
}

}  // namespace

// Messages are masked.
template <class... Parts>
void RemoteDatabaseX::note(const Parts&... parts) const {
  if (!settings_.allowRLog) return;
  std::ostringstream line;
  auto write = [&](const auto& part) {
    if constexpr (std::convertible_to<decltype(part), FieldView>)
      line << masked(part);
    else
      line << part;
  };
  (write(parts), ...);
  platform_.log.link(line.str());
}

RemoteDatabaseX::RemoteDatabaseX(Network& network, const LngManager& lng, Settings settings,
                                 WhoPlays whoPlays)
    : network_(network),
      platform_(network.platform),
      lng_(lng),
      settings_(std::move(settings)),
      whoPlays_(std::move(whoPlays)) {
  session.tempkey = newKey();
}

void RemoteDatabaseX::init() {
  // The order matters: the server address, the public key and the session identifier come from
  // earlier replies. Each request is built only when it is sent, so it finds them in the session.
  for (const Service& stage :
       {service::zol, service::handshake, service::buildtrust, service::secureTunnelTest})
    request(stage);
}

void RemoteDatabaseX::update() {
  networkTimer_ += Platform::step;
  if (networkTimer_ >= nextReport_) {
    if (nextReport_ > 0) note("1分钟 网络流量 ", std::exchange(totalBytes_, 0) / 1024, "KB");
    nextReport_ = networkTimer_ + 60;
  }
  if (exchange_) look();
  // Asked again after look(), so that the next command can leave in the same step in which a reply
  // came.
  if (!exchange_) begin();
  answers_.update();
  files_.update();
}

// --- Asking

bool RemoteDatabaseX::request(const Service& service, BSONObject parameters, Options options) {
  if (waiting(service, parameters)) {
    note("忽略重复命令", cmds_.front().service.name, ": ", service.name);
    return false;
  }
  // Nothing is sent while the server is closed, so the command must not hold anything for that
  // time.
  if (!globalStatus()) options.holds = nullptr;
  Command command{.service = service, .parameters = std::move(parameters), .options = std::move(options)};
  if (!command.options.ready && readyForAll) command.options.ready = readyForAll();
  if (service.identity & service::newKeys) {
    // New keys travel with the request, and takeKeys() adopts them only when the server has
    // agreed. Until then the old ones stay in use.
    command.permKey = newKey();
    command.memKey = Random().between(1, 999999);
  }
  cmds_.push_back(std::move(command));
  return true;
}

bool RemoteDatabaseX::waiting(const Service& service, FieldView parameters) const {
  // A command on its way is still in the queue and counts too. Depending on the service, the same
  // name is enough for a repetition, or the parameters have to be equal as well.
  return service.queue != service::always && std::ranges::any_of(cmds_, [&](const Command& command) {
           return command.service.name == service.name &&
                  (service.queue == service::ifAlone || command.parameters == parameters);
         });
}

RoutineOf<Fetched> RemoteDatabaseX::fetch(std::string name, std::filesystem::path folder) {
  // The name becomes part of a path in keepFile(), so it is checked before anything is asked.
  if (!isPlainName(name)) co_return Fetched::unknown;
  // Shared with the command, since either the routine or the command may end first.
  auto fetched = std::make_shared<std::optional<Fetched>>();
  request(service::getFile, {{"fileName", name}});
  cmds_.back().folder = std::move(folder);
  cmds_.back().fetched = fetched;
  co_await until([&] { return fetched->has_value(); });
  co_return **fetched;
}

// --- Sending

void RemoteDatabaseX::begin() {
  // While somebody still handles an answer that changes who plays, nothing leaves: the next
  // request would carry the old account.
  if (!identifying_.expired()) return;
  // Goes round again only after a command was dropped, to try the one behind it.
  while (globalStatus() && !cmds_.empty() && networkTimer_ > nextRetryTimer_) {
    Command& command = cmds_.front();
    try {
      // A front command that is not ready holds up all behind it, which keeps the order. Once
      // ready it is not asked again, not even when it is repeated.
      if (command.options.ready && !command.options.ready(command.parameters)) return;
      command.options.ready = nullptr;
      Exchange::Request request{
          .to = session.xioServer.value_or(Address{settings_.gatewayAddr, settings_.gatewayPort}),
          .ipv6 = settings_.ipv6Force && session.serverAllowIPV6,
          .naked = naked(command.service),
          .secret = secret(command),
          .sessionKey = session.tempkey,
          .isTrusted = command.service != service::zol && command.service != service::handshake,
      };
      note(command.service.name, " --------  xio api called  ", request.to.host, " : ", request.to.port);
      if (settings_.allowDebug && request.secret) note("encoded request going to send: ", *request.secret);
      stage_ = request.naked["c"].text();
      timer_ = 0;
      moved_ = 0;
      exchange_.emplace(network_, std::move(request));
      return;
    } catch (const std::exception& error) {
      drop(error.what());
    }
  }
}

BSONObject RemoteDatabaseX::naked(const Service& asked) const {
  const auto& [v, i] = std::tie(settings_.clientVersion, session.sessionID);
  if (asked == service::zol) return {{"c", "zol"}, {"v", v}};
  if (asked == service::handshake)
    return {{"c", "bluemoon"},
            {"v", v},
            {"platform", system},
            {"storeID", settings_.activeGoogleID},
            {"internalID", settings_.activeGoogleInternalID}};
  if (asked == service::buildtrust) {
    auto key = PublicKey::read(session.publicKey);
    // Throws if the public key can't be read; begin() then drops the command.
    return {{"c", "sandbird"}, {"i", i}, {"v", v}, {"r", key.value().wrap(session.tempkey)}};
  }
  if (asked == service::getFile) return {{"c", "bluebird"}, {"i", i}, {"b", 1}, {"v", v}};
  return {{"c", "bluebird"}, {"i", i}, {"v", v}};
}

// What the request says of itself and of who asks stands over what a feature put in.
std::optional<BSONObject> RemoteDatabaseX::secret(const Command& command) const {
  const Service& service = command.service;
  if (service.serviceClass.empty()) return std::nullopt;
  BSONObject body = BSONObject::obj();
  // The parameters go under the name that the service gives, or, without one, they are the body
  // itself.
  if (!service.parameters.empty())
    body[service.parameters] = command.parameters;
  else if (command.parameters)
    body = command.parameters;
  if (auto own = fields_.find(service.name); own != fields_.end()) own->second(body);

  // Asked at sending, not at queueing, so a sign-in in between already counts.
  Account account = whoPlays_();
  setHead(body, service,
          {
              {"uuid", account.uuid},
              {"password", account.password},
              {"username", account.username},
              {"ubid", account.ubid},
              {"sessionID", session.sessionID},
              {"heartbeatInitSession", session.sessionID},
              {"sessionKey", session.tempkey},
              {"permKey", command.permKey},
              {"memKey", command.memKey},
              {"gameSettingsVersion", account.gameSettingsVersion},
          });
  return body;
}

// --- What comes of it

void RemoteDatabaseX::look() {
  if (!exchange_->outcome()) {
    // Any byte in either direction starts the count anew. A slow transfer may thus take as long as
    // it likes, and only 600 steps without a byte end it.
    if (size_t moved = exchange_->moved(); moved != std::exchange(moved_, moved)) timer_ = 0;
    if (++timer_ >= kSilentSteps) silent();
    return;
  }
  totalBytes_ += exchange_->moved();
  // Moved out first, because the outcome goes with the exchange.
  Exchange::Outcome outcome = *std::move(exchange_->outcome());
  exchange_.reset();
  // Repeating would fail in the same way, so the command is given up. Other failures keep it at
  // the front for another attempt.
  if (outcome.isInVain) return drop(outcome.whyNot);
  if (!outcome.response) return failed(outcome.whyNot);
  try {
    succeeded(*std::move(outcome.response));
  } catch (const std::exception& error) {
    failed(error.what());
  }
}

// The same request leaves again at once. A gateway is then sought among the addresses of the other kind.
void RemoteDatabaseX::silent() {
  exchange_.reset();
  note("cmd 0", cmds_.front().service.name, " 超时返回 ");
  if (cmds_.front().service != service::zol) return;
  if (++handshakeRetry_ > kMostSilentGateways) {
    note("握手连接连续超时");
    redNotices.push_back(lng_.getText("MaintenanceHint"));
    return stopWith("MaintenanceHint");
  }
  // The way from IPv6 to IPv4 also replaces the gateway's address, if there is one for IPv4.
  if (settings_.ipv6Force && !settings_.gatewayAddrIPv4.empty())
    settings_.gatewayAddr = settings_.gatewayAddrIPv4;
  settings_.ipv6Force = !settings_.ipv6Force;
  note("服务器握手出现延迟，尝试切换到", settings_.ipv6Force ? "ipv6" : "ipv4", "网络");
}

void RemoteDatabaseX::commandFailed() {
  if (!exchange_) return;
  exchange_.reset();
  failed("given up");
}

void RemoteDatabaseX::failed(std::string_view why) {
  note("cmd ", cmds_.front().service.name, " commandFailed  返回 ", why);
  nextRetryTimer_ = networkTimer_ + kPause;
  if (++failedTimes_ > kMostFailures) {
    note("socket 错误重试次数达到最大值 强制退出");
    return stopWith("ServerUnavailable");
  }
  if (failedTimes_ < 3) return;
  // From the third failure on the kinds alternate: the third goes to IPv4, the fourth to IPv6, the
  // fifth to IPv4. A server that doesn't allow IPv6 gets IPv4 each time.
  settings_.ipv6Force = session.serverAllowIPV6 && failedTimes_ % 2 == 0;
  note("socket 错误重试次数 ", failedTimes_, " 切换到 ", settings_.ipv6Force ? "ipv6" : "ipv4");
}

// A reply counts whole or, if anything in it makes no sense, not at all.
void RemoteDatabaseX::succeeded(ResponseData response) {
  FieldView naked = response.naked;
  note("-----------------收到服务器回复 naked部分 ", naked);
  // An error reply leaves the command in the queue and doesn't touch the session.
  if (naked["c"] == "error") return errorControl(naked);
  if (naked["c"] != stage_) throw FrameError("a reply to something else");
  const Service asked = cmds_.front().service;
  bool isFile = naked.HasField("b");
  if (isFile && asked != service::getFile) throw FrameError("a file that nobody asked for");
  // The reply is read into a copy. If that throws, the session is unchanged and the command is
  // still at the front, as failed() needs it.
  ClientSession next = session;
  next.take(naked);

  session = std::move(next);
  failedTimes_ = 0;
  updateGlobalSettings(naked);
  Command command = std::move(cmds_.front());
  cmds_.pop_front();

  if (asked == service::zol && !session.xioServer) {
    redNotices.push_back(lng_.getText("MaintenanceHint"));
    return stopWith("MaintenanceHint");
  }
  if (asked == service::handshake) {
    if (session.needUpgrade) return stopWith("ClientVersionError");
    auto expected = PublicKey::read(settings_.serverKey);
    // The parsed keys are compared, so spaces in the XML make no difference. The first test is
    // needed because two unreadable keys would be equal.
    if (!expected || PublicKey::read(session.publicKey) != expected) {
      platform_.log.fail("The server's key isn't that of --server-key: ask its owner for serverKey.xml");
      return stopWith("InvalidData");
    }
  }
  if (settings_.showResponse && response.secret) note("服务器返回原始数据 ", response.secret);
  if (asked == service::buildtrust) trust(response.secret);
  if (hasSucceeded(asked, response.secret)) {
    // Handlers can rely on this one field, also for services whose answers lack it.
    response.secret["request"] = "success";
    takeKeys(command, response.secret);
  }
  if (isFile)
    files_.add([this, command, file = std::move(response.file)](Handled) { keepFile(command, file); });
  else
    deliver(std::move(command), std::move(response.secret));
}

// The server could not read the request, or does not know the session. Or it is closed, and says for how long.
void RemoteDatabaseX::errorControl(FieldView naked) {
  updateGlobalSettings(naked);
  // A closed server doesn't stop the client here: the message is already set, and the command
  // keeps its place.
  if (!globalSettings.globalStatus) return;
  stopWith(naked["failReason"] == "internalError" ? "InvalidData" : "UnknownErrorRestart");
}

void RemoteDatabaseX::trust(FieldView answer) {
  note("收到服务器Trust包：", answer);
  fileKey = answer["fileKey"].text();
  for (auto [name, value] : answer)
    if (name.ends_with("MD5")) fileMD5[name.substr(0, name.size() - 3)] = value.text();
  sessionStarted = true;
}

// The keys of the player who has just signed in.
void RemoteDatabaseX::takeKeys(const Command& command, FieldView answer) {
  if (!command.permKey.empty()) {
    aeskey = command.permKey;
    memkey = command.memKey;
  } else if (command.service == service::getKeys || command.service == service::login) {
    FieldView keys = command.service == service::login ? answer["player"]["playerInfo"] : answer;
    // An answer without a key leaves the old pair in place, since the two belong together.
    if (keys["permKey"].text().empty()) return;
    aeskey = keys["permKey"].text();
    memkey = keys["memKey"].GetNumber();
  }
}

void RemoteDatabaseX::drop(std::string_view why) {
  Command command = std::move(cmds_.front());
  cmds_.pop_front();
  platform_.log.fail(std::string(command.service.name) + " is given up: " + std::string(why));
  // Who asked gets an answer here too, made up as a failure, and so doesn't wait for good.
  deliver(std::move(command), {{"request", "failed"}});
}

void RemoteDatabaseX::deliver(Command command, BSONObject answer) {
  // A fetch that comes this way got no file: it was given up, or answered without one.
  if (command.fetched) *command.fetched = Fetched::unknown;
  Handler handler = std::move(command.options.answer);
  // The handler given with the request goes before the one registered for the service.
  if (auto own = handlers_.find(command.service.name); !handler && own != handlers_.end())
    handler = own->second;
  if (!handler) return;
  std::shared_ptr<void> holds = std::move(command.options.holds);
  // A new owner is wrapped around what the command held. The weak pointer to it expires when the
  // handling has ended and lets go of it, and begin() sends again.
  if (command.service.identity & service::newIdentity)
    identifying_ = holds = std::make_shared<std::shared_ptr<void>>(std::move(holds));
  answers_.add([call = std::move(handler), answer = std::move(answer)](
                   Handled handled) mutable { call(std::move(answer), std::move(handled)); },
               std::move(holds));
}

void RemoteDatabaseX::keepFile(const Command& command, const std::string& content) {
  std::string name = command.parameters["fileName"].text();
  bool kept = platform_.files.write(command.folder / (name + ".bytes"), content);
  if (kept) note("文件 ", name, " 已经收到 并写入 ");
  // Set after a failed write as well, or fetch() would wait on.
  if (command.fetched) *command.fetched = kept ? Fetched::kept : Fetched::notKept;
}

// --- Stopping

void RemoteDatabaseX::stopWith(std::string_view textKey) { stop(lng_.getText(textKey)); }

void RemoteDatabaseX::stop(std::string message) {
  stopped_ = true;
  maintenanceMsg = std::move(message);
  exchange_.reset();
  // The commands stay queued, but what they hold is let go, so that nobody waits for answers that
  // don't come.
  releaseHeld();
}

void RemoteDatabaseX::releaseHeld() {
  for (Command& command : cmds_) command.options.holds = nullptr;
}

void RemoteDatabaseX::updateGlobalSettings(FieldView naked) {
  // Runs for accepted replies and for errors alike, so any of them can report that the server has
  // closed.
  globalSettings.update(naked, settings_.ignoreMaintain);
  if (globalSettings.globalStatus) return;
  maintenanceMsg = lng_.getText("MaintenanceGlobalStatus", {globalSettings.maintainHours});
  releaseHeld();
}
