/*
 * Drives a connection from fixed steps: connect, greet, beat, write, and start over after a
 * failure. Frames wait in two queues, and the one being sent stays at the front of its queue until
 * its writing is confirmed, so an ordinary frame survives a broken line.
 */
#include "net/PersistentLink.h"

namespace {
constexpr double kConnectMax = 8, kWriteMax = 8, kHeartbeatWaitingMax = 15;
constexpr double kRetryStep = 5, kRetryMax = 30;
constexpr size_t kMostWaiting = 50;
}  // namespace

void PersistentLink::update() {
  timer_ += Platform::step;
  if (connection_)
    talk();
  else if (timer_ > retryTimer_ && server())
    connect();
}

void PersistentLink::connect() {
  ++retryTimes_;
  // The pause counts from the start of the attempt: 5, 10, 15 and so on, and 30 from the sixth
  // attempt.
  retryTimer_ = timer_ + std::min(kRetryStep * retryTimes_, kRetryMax);
  connectSince_ = timer_;
  Address to = *server();
  note("连接到的地址 ", to.host, " 端口 ", to.port, " 下次重连时间", retryTimer_);
  connection_.emplace(network_, to, decoder());
}

void PersistentLink::talk() {
  if (auto message = connection_->take())
    network_.platform.guard(name_.c_str(), [&] { handle(*std::move(message)); });
  // Handling the message may have closed the connection, as beat() may below.
  if (!connection_) return;
  if (connection_->whyOver()) return commandFailed(*connection_->whyOver());
  if (!connection_->connected()) {
    if (timer_ - connectSince_ >= kConnectMax) commandFailed("no connection in time");
    return;
  }
  if (!std::exchange(isConnected_, true)) {
    retryTimes_ = 0;
    note("连接成功 发送初始信息 ");
    urgentQueue_.push_back(initMsg());
  }
  beat();
  if (connection_) write();
}

void PersistentLink::beat() {
  if (heartbeatSince_) {
    if (timer_ - *heartbeatSince_ >= kHeartbeatWaitingMax) commandFailed("心跳回复超时");
  } else if (timer_ > heartbeatTimer_) {
    heartbeatTimer_ = timer_ + heartbeatInterval;
    // The wait counts from queueing: a heartbeat queued at 40 fails the link at 55 unless
    // heartbeatAnswered() is called before.
    heartbeatSince_ = timer_;
    urgentQueue_.push_back(heartbeatMsg());
  }
}

void PersistentLink::write() {
  if (connection_->writing()) {
    if (timer_ - writeSince_ >= kWriteMax) commandFailed("nothing can be written");
    return;
  }
  if (sending_) sending_->pop_front();
  sending_ = !urgentQueue_.empty() ? &urgentQueue_ : !msgSendQueue_.empty() ? &msgSendQueue_ : nullptr;
  if (!sending_) return;
  writeSince_ = timer_;
  connection_->send(sending_->front(), sending_ == &urgentQueue_);
}

void PersistentLink::addFrame(std::string frame) {
  msgSendQueue_.push_back(std::move(frame));
  if (msgSendQueue_.size() <= kMostWaiting) return;
  // The front may be on its way, and write() will pop it later. Then the second oldest is left out
  // instead.
  msgSendQueue_.erase(msgSendQueue_.begin() + (sending_ == &msgSendQueue_ ? 1 : 0));
}

void PersistentLink::commandFailed(std::string_view why) {
  note("失败 ", why);
  closeConnection();
}

void PersistentLink::closeConnection() {
  if (!connection_) return;
  if (sending_ && !connection_->writing()) sending_->pop_front();
  sending_ = nullptr;
  urgentQueue_.clear();
  connection_.reset();
  isConnected_ = false;
  heartbeatSince_.reset();
}

void PersistentLink::connectAnew() {
  closeConnection();
  retryTimes_ = 0;
  retryTimer_ = 0;
}
