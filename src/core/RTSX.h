// The link to the server of the real-time map. It stays connected, and its answers are handled one after the
// other, each by whoever asked for those of its service:
//
//   i.rtsX.answer("PatchArena", [this](BSONObject a, Handled) { patch(a); });
#pragma once

#include "core/DataEngine.h"
#include "net/AnswerQueue.h"
#include "net/PersistentLink.h"

class RTSX : public PersistentLink {
 public:
  RTSX(DataEngine& i, Network& network);

  void update();  // in each fixed step

  using Handler = std::function<void(BSONObject answer, Handled)>;
  void answer(std::string serviceName, Handler handler) {
    handlers_[std::move(serviceName)] = std::move(handler);
  }

 private:
  std::string encode(FieldView msg) const;

  std::optional<Address> server() const override;
  std::string initMsg() const override;
  std::string heartbeatMsg() const override;
  OpenConnection::Decode decoder() const override;
  void handle(ResponseData message) override;

  DataEngine& i_;
  std::map<std::string, Handler> handlers_;
  AnswerQueue answers_;
};
