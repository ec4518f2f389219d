/*
 * Checks the table of services against requests.txt, which holds a service's name, rule,
 * parameters and expected body on each line, separated by tabs. The client sends every listed
 * request to a Peer, and what the Peer has decoded is compared with the file. Smaller tests look
 * for services missing from the table, for the members that serviceOf() needs, and for secrets
 * that masked() must hide.
 */
#include "net/Services.h"

#include <regex>

#include "net/Masked.h"
#include "tests/net/FixedFrames.h"
#include "tests/net/Peer.h"
#include "tests/shared/TestClient.h"

namespace {

const Service* serviceNamed(std::string_view name) {
  auto all = allServices();
  auto found = std::ranges::find(all, name, &Service::name);
  return found == all.end() ? nullptr : *found;
}

// Members in any order; "*" is anything but nothing.
void expectSame(FieldView body, FieldView expected) {
  for (auto [name, value] : expected)
    EXPECT_TRUE(value == "*" ? body[name] != "" : body[name] == value) << name << " in " << body;
  // The loop finds missing and wrong members; only the count finds one too many.
  EXPECT_EQ(body.Count(), expected.Count()) << body;
}

// Client and server share the table of services, so only this finds a wrong word in it.
TEST(Services, ReachTheServerAsItExpectsThem) {
  Peer peer;
  TestClient client(peer.port(), Peer::kPublicKey);
  client.begin();
  // Throws away the requests that began the session, so that those below match the lines of the
  // file one to one.
  peer.requests();

  std::vector<std::pair<const Service*, BSONObject>> sent;
  std::istringstream lines(readWhole("requests.txt"));
  while (lines.peek() == '#') lines.ignore(1000, '\n');
  for (std::string name, rule, parameters, body; std::getline(lines, name, '\t');) {
    std::getline(lines, rule, '\t');
    std::getline(lines, parameters, '\t');
    std::getline(lines, body);
    const Service* service = serviceNamed(name);
    ASSERT_TRUE(service) << name;
    sent.emplace_back(service, body);
    EXPECT_TRUE(client.r.request(*service, BSONObject(parameters)));
    // Asked while the request just made is still unanswered: only services with the rule "skip"
    // report the same parameters as waiting.
    EXPECT_EQ(client.r.waiting(*service, BSONObject(parameters)), rule == "skip") << name;
  }
  EXPECT_EQ(sent.size() + 3, allServices().size());  // three stages of a session are no services

  client.hand.advance(5);
  auto requests = peer.requests();
  ASSERT_EQ(requests.size(), sent.size());
  for (size_t i = 0; i < sent.size(); ++i) {
    SCOPED_TRACE(sent[i].first->name);
    expectSame(requests[i].secret, sent[i].second);
    EXPECT_EQ(serviceOf(requests[i].secret), sent[i].first);
  }
}

TEST(Services, AreAllInTheList) {
  // The whole line has to match: a row such as  abc{"xyz", "... yields xyz, while one laid out
  // differently is passed over.
  const std::regex row(R"re( +\w+ *\{"(\w+)", ".*)re");
  std::ifstream in(PALISADE_ROOT "/src/net/Services.h");
  std::smatch found;
  for (std::string line; std::getline(in, line);)
    if (std::regex_match(line, found, row)) {
      EXPECT_TRUE(serviceNamed(found[1].str())) << found[1];
    }
}

TEST(Services, AreNotFoundWithoutWhoAsks) {
  BSONObject body{
      {"serviceClass", "ServiceBrotherhoodOperation"}, {"mode", "kick"}, {"uuid", "u"}, {"ubid", ""}};
  EXPECT_EQ(serviceOf(body), nullptr);
  body["password"] = "p";
  EXPECT_EQ(serviceOf(body), &service::kickMember);
}

TEST(Masked, HidesSecretsAtAnyDepth) {
  // A number is hidden like a text, an array as a whole, and JSON that was put in ready-made is
  // searched too.
  BSONObject message{{"player", BSONObject{{"permKey", "KEY"}, {"memKey", 7}, {"name", "Ann"}}},
                     {"baked", FieldContent::baked(R"([{"password":["abc"]}])")}};
  EXPECT_EQ(masked(message),
            R"({"player":{"permKey":"***","memKey":"***","name":"Ann"},"baked":[{"password":"***"}]})");
}

}  // namespace
