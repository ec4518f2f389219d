/*
 * Exchanges frames with the real-time map's server: an open part, and a signed message encoded
 * with the session's key. The overrides supply the address, the first message, the heartbeat and
 * the decoder. `handle` finds the handler by service name and queues the call in `answers_`, which
 * `update` drives.
 */
#include "core/RTSX.h"

#include "core/Accounts.h"
#include "core/Membership.h"
#include "core/Sender.h"
#include "core/StartOptions.h"
#include "net/Masked.h"
#include "storage/Database.h"

RTSX::RTSX(DataEngine& i, Network& network)
    : PersistentLink(network, "RTSX", 30), i_(i), answers_(i.platform, "rtsNonBlocking") {
  heartbeatInterval = i.options.rtsXHeartbeatInterval;
  // Nothing to do, but without a handler `handle` would note each such answer as unhandled.
  answer("InitRTSSessionPhase2", [](const BSONObject&, Handled) {});
  answer("Heartbeat", [this](const BSONObject& a, Handled) {
    if (a["request"] != "success") note("心跳回复数据 失败 ");
    // Counts as answered even when the reply reports a failure.
    heartbeatAnswered();
  });
}

void RTSX::update() {
  PersistentLink::update();
  answers_.update();
}

std::string RTSX::encode(FieldView msg) const {
  BSONObject naked{{"c", "valor"}, {"v", i_.options.link.clientVersion}, {"u", i_.d.uuid}};
  return encodeFrame(naked, signedMessage(i_, msg), i_.r.session.tempkey);
}

std::optional<Address> RTSX::server() const { return i_.r.session.rtsServer; }
OpenConnection::Decode RTSX::decoder() const {
  // Holds its own copy of the key, so a later change in the session doesn't reach it.
  return [key = i_.r.session.tempkey](std::string_view body) { return decodeResponse(body, key); };
}

std::string RTSX::initMsg() const {
  return encode(BSONObject{{"ServiceName", "InitRTSSessionPhase2"},
                           {"uuid", i_.d.uuid},
                           {"ubid", getUBID(i_)},
                           {"nation", i_.accounts.getPlayerNation()}});
}

std::string RTSX::heartbeatMsg() const { return encode(BSONObject{{"ServiceName", "Heartbeat"}}); }

void RTSX::handle(ResponseData message) {
  // Settings come in the open part and are taken even when there is no secret one.
  i_.r.updateGlobalSettings(message.naked);
  if (!message.secret) return;
  if (i_.options.allowDebug) note("服务器回复 ", masked(message.secret));
  auto handler = handlers_.find(message.secret["ServiceName"].text());
  if (handler == handlers_.end()) return note("nobody handles this: ", masked(message.secret));
  answers_.add([call = handler->second, answer = std::move(message.secret)](Handled handled) mutable {
    call(std::move(answer), std::move(handled));
  });
}
