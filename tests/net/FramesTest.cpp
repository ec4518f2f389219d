#include "net/Frames.h"

#include <gtest/gtest.h>

#include "net/Masked.h"
#include "net/Services.h"

namespace {

constexpr std::string_view kKey = "PALISADEPALISADE";

TEST(Frames, ComeBackWhole) {
  BSONObject naked{{"c", "bluebird"}, {"i", "s1"}}, secret{{"name", "a\tb"}, {"units", DataTree::arr({1, 2})}};
  std::string body = encodeFrame(naked, secret, kKey).substr(4);
  EXPECT_EQ(nakedPart(body), naked);
  EXPECT_EQ(secretPart(body, kKey), secret);
  EXPECT_EQ(decodeResponse(body, kKey).secret, secret);
}

TEST(Masked, HidesSecretsAtAnyDepth) {
  BSONObject message{{"request", "success"},
                     {"player", BSONObject{{"permKey", "KEY"}, {"memKey", 7}, {"name", "Ann"}}},
                     {"baked", FieldContent::baked(R"([{"password":"abc"}])")}};
  EXPECT_EQ(masked(message),
            R"({"request":"success","player":{"permKey":"***","memKey":"***","name":"Ann"},"baked":[{"password":"***"}]})");
}

TEST(Services, AreFoundByWhatARequestSays) {
  BSONObject body{{"serviceClass", "ServiceBrotherhoodOperation"}, {"mode", "kick"}, {"uuid", "u"}, {"ubid", ""}};
  EXPECT_EQ(serviceOf(body), nullptr);  // it does not tell the password
  body["password"] = "p";
  EXPECT_EQ(serviceOf(body), &service::kickMember);
}

}  // namespace
