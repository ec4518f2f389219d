// The link over which the game asks its server. Requests leave one at a time, in order, and are sent again
// until they are answered; the answers reach their handlers on the main thread.
//
//   i.r.answer(service::getRank, [this](BSONObject a, Handled) { keep(std::move(a)); });
//   if (!i.r.request(service::kickMember, {{"memberID", id}})) return;  // its like still waits
//
// Who asks and waits for the answer uses `ask` of core/Ask.h.
#pragma once

#include "net/AnswerQueue.h"
#include "net/ClientSession.h"
#include "net/GlobalSettings.h"
#include "net/Network.h"
#include "net/Services.h"
#include "storage/FileIO.h"

class LngManager;

class RemoteDatabaseX {
 public:
  static constexpr std::string_view system = "Android";  // what the server takes every device for

  struct Settings {
    std::string gatewayAddr = "127.0.0.1";  // where a session begins
    std::string gatewayAddrIPv4;            // takes its place when it stays silent over IPv6; may be empty
    int gatewayPort = 7001;
    std::string serverKey;  // the one server that is trusted, by its public key in XML
    std::string clientVersion = "1.0.0";
    std::string activeGoogleID = "palisade", activeGoogleInternalID = "ZUV";  // this game in the stores
    bool ipv6Force = false;
    bool ignoreMaintain = false;
    // What is logged: the link's work, and with it the requests and the answers.
    bool allowRLog = false, allowDebug = false, showResponse = false;
  };
  // Who plays. Asked whenever a request leaves.
  struct Account {
    std::string uuid, username, password, ubid;
    Value gameSettingsVersion = 0;
  };
  using WhoPlays = std::function<Account()>;

  RemoteDatabaseX(Network& network, const LngManager& lng, Settings settings, WhoPlays whoPlays);

  void init();    // begins the session
  void update();  // in each fixed step

  // --- Asking. The parameters are those of the moment of the call.
  using Handler = std::function<void(BSONObject answer, Handled)>;
  struct Options {
    Handler answer = nullptr;  // of this request alone; none: that of its service
    // Once it is this request's turn, it leaves as soon as this is true. May fill in the parameters. If it
    // throws, the request is dropped.
    std::function<bool(BSONObject& parameters)> ready = nullptr;
    // Released when the answer is handled, the request is dropped, or the link stops.
    std::shared_ptr<void> holds = nullptr;
  };
  // False: not queued, as one like it still waits.
  bool request(const Service& service, BSONObject parameters = {}) {
    return request(service, std::move(parameters), {});
  }
  bool request(const Service& service, BSONObject parameters, Options options);
  bool waiting(const Service& service, FieldView parameters = {}) const;
  // Gives a request that has no `ready` of its own one, at the moment when it is queued.
  std::function<decltype(Options::ready)()> readyForAll;
  // Brings a file of the server into the player's folder, as NAME.bytes.
  RoutineOf<Fetched> fetch(std::string name, std::filesystem::path folder);

  // --- What a feature adds to its services. An answer that nobody handles is dropped.
  using Fields = std::function<void(BSONObject& body)>;
  void fields(const Service& service, Fields fields) { fields_[service.name] = std::move(fields); }
  void answer(const Service& service, Handler handler) { handlers_[service.name] = std::move(handler); }

  // --- How it stands.
  // False: nothing is sent any more, and the message tells why.
  bool globalStatus() const { return !stopped_ && globalSettings.globalStatus; }
  std::string maintenanceMsg;
  std::vector<std::string> redNotices;  // for the shell to show and take away
  void stop(std::string message);
  void commandFailed();  // gives up the attempt that is on its way; another follows

  // --- What the server has told.
  bool sessionStarted = false;
  ClientSession session;
  GlobalSettings globalSettings;
  void updateGlobalSettings(FieldView naked);  // from any reply, also of the map's server
  std::string aeskey;                          // under which the player's files are stored
  Value memkey = 0;
  std::string fileKey;                                      // of its data files
  std::map<std::string, std::string, std::less<>> fileMD5;  // of each, by its name

 private:
  struct Command {
    Service service;
    BSONObject parameters;
    Options options;
    std::string permKey;  // made for a registration, and the player's once it succeeds
    Value memKey = 0;
    std::filesystem::path folder;                  // for a file
    std::shared_ptr<std::optional<Fetched>> fetched;
  };

  void begin();
  BSONObject naked(const Service& service) const;
  std::optional<BSONObject> secret(const Command& command) const;

  void look();
  void silent();
  void failed(std::string_view why);
  void succeeded(ResponseData response);
  void errorControl(FieldView naked);
  void trust(FieldView answer);
  void takeKeys(const Command& command, FieldView answer);
  void drop(std::string_view why);
  void deliver(Command command, BSONObject answer);
  void keepFile(const Command& command, const std::string& content);

  void stopWith(std::string_view textKey);
  void releaseHeld();
  template <class... Parts>
  void note(const Parts&... parts) const;

  Network& network_;
  Platform& platform_;
  const LngManager& lng_;
  Settings settings_;
  WhoPlays whoPlays_;
  std::map<std::string_view, Fields> fields_;
  std::map<std::string_view, Handler> handlers_;

  std::deque<Command> cmds_;  // the first is the one in hand
  std::optional<Exchange> exchange_;
  std::string stage_;  // of the reply that is awaited
  std::weak_ptr<void> identifying_;  // while an answer that changes who asks is not handled
  AnswerQueue answers_{platform_, "nonBlocking"}, files_{platform_, "nonBlockingBinary"};

  bool stopped_ = false;
  int timer_ = 0;        // steps since a byte moved
  size_t moved_ = 0;     // bytes of this exchange until then
  int failedTimes_ = 0;  // in a row
  int handshakeRetry_ = 0;
  double networkTimer_ = 0, nextRetryTimer_ = 0, nextReport_ = 0;
  size_t totalBytes_ = 0;  // since the last report
};
