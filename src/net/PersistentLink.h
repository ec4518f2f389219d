// A link that stays connected for as long as somebody plays. It notices when
// the line is dead, and comes back by itself, after longer and longer pauses.
// Who derives from it says where the server is and what is talked about.
#pragma once

#include "net/OpenConnection.h"

class PersistentLink {
 public:
  virtual ~PersistentLink() = default;

  bool isConnected() const { return isConnected_; }  // as far as it has noticed
  void closeConnection();

  // In the link's own time, which is that of the fixed steps.
  double heartbeatInterval = 33;

 protected:
  PersistentLink(Network& network, std::string name, double firstHeartbeat)
      : network_(network), name_(std::move(name)), heartbeatTimer_(firstHeartbeat) {}

  void update();  // in each fixed step

  virtual std::optional<Address> server() const = 0;   // nothing: not known yet
  virtual std::string initMsg() const = 0;             // the frames that it says first on each connection
  virtual std::string heartbeatMsg() const = 0;        // a frame
  virtual OpenConnection::Decode decoder() const = 0;  // for one connection
  virtual void handle(ResponseData message) = 0;

  // A frame to be sent. It waits for the next connection if need be, but only the newest 50 do.
  void addFrame(std::string frame);
  void heartbeatAnswered() { heartbeatSince_.reset(); }
  void connectAnew();  // at once

  template <class... Parts>
  void note(const Parts&... parts) const {
    network_.platform.log.link(name_, " ", parts...);
  }

 private:
  void connect();
  void talk();
  void write();
  void beat();
  void commandFailed(std::string_view why);

  Network& network_;
  const std::string name_;  // for the log
  std::optional<OpenConnection> connection_;
  bool isConnected_ = false;

  // What goes first and is forgotten with the connection, and what is kept until it was sent. One of the two
  // has its first frame on the way.
  std::deque<std::string> urgentQueue_, msgSendQueue_, *sending_ = nullptr;

  double timer_ = 0;
  int retryTimes_ = 0;     // since the last success
  double retryTimer_ = 0;  // the next attempt is not before it
  double heartbeatTimer_;  // nor is the next heartbeat
  double connectSince_ = 0, writeSince_ = 0;
  std::optional<double> heartbeatSince_;  // while one is not answered
};
