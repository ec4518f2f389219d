#include <gtest/gtest.h>

#include "tests/net/TestClient.h"

namespace {

TEST(LinkThreads, BeginsASessionAndAsks) {
  Peer peer;
  TestClient client(peer.port());
  client.begin();
  std::string stages;
  for (auto& request : peer.requests()) stages += request.naked.Print() + "\n";
  EXPECT_EQ(stages, "");
  client.hear(service::getRank);
  client.r.request(service::getRank);
  client.hand.advance(0.2);
  EXPECT_EQ(client.answers, "getRank ");
  for (auto& line : client.platform.log.lines()) std::cout << line.text << "\n";
}

}  // namespace
