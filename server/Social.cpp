// What players write to those who run the game, and who has invited whom.
#include "core/Censor.h"
#include "core/Path.h"
#include "server/Call.h"
#include "server/Features.h"
#include "server/Invitation.h"

namespace {

constexpr std::string_view kFeedback = "feedback";
constexpr Value kMostLetters = 1000;
constexpr size_t kLongest = 2000;

// A letter whose answer was lost comes again.
BSONObject feedback(Call& call) {
  std::string content = call.body["content"].text();
  if (content.empty() || nameLength(content) > kLongest) return failed("verificationFailed");
  // The time comes from the device: the same words sent again with the same time are one letter,
  // with another time a second one.
  BSONObject letter{{"name", call.realm.players.name(call.uuid)},
                    {"sendTime", call.body["sendTime"].GetNumber()},
                    {"content", content}};
  Field record = call.realm.store.change(kFeedback);
  record.AddField("letters", DataTree::arr());
  Field letters = record["letters"];
  // Name, time and text must all agree. The repeat is answered like a first arrival, and nothing
  // is added.
  for (FieldView known : FieldView(letters))
    if (known == letter) return success();
  // The oldest letter is at the front, so the 1001st pushes out the first.
  letters.Add(letter);
  while (letters.Count() > kMostLetters) letters.RemoveAt(0);
  return success();
}

// Answers with the name that setInviter has stored, which can differ from what was typed.
BSONObject setInvitation(Call& call) {
  if (!setInviter(call.realm, call.uuid, call.body["invitationCode"].text()))
    return failed("verificationFailed");
  BSONObject answer = success();
  answer["invitationCode"] = call.player()["interact"]["invitationCode"];
  return answer;
}

}  // namespace

// All checks come before the first change, so a refusal leaves the records as they were.
bool setInviter(Realm& realm, std::string_view uuid, const std::string& typed) {
  std::string name = realm.players.meant(typed), inviter = realm.players.find(name);
  if (inviter.empty() || inviter == uuid) return false;
  if (!realm.players.isThere(inviter)) return false;
  Field interact = realm.store.change(record::player, uuid)["interact"];
  // The former inviter loses the player before the new one gets him. If both are the same, the
  // other order would strike out the entry just made.
  if (std::string before = realm.players.find(interact["invitationCode"].text());
      realm.players.isThere(before))
    realm.store.change(record::account, before)["invited"].RemoveField(uuid);
  putAt(realm.store.change(record::account, inviter), "invited.#", true, uuid);
  interact["invitationCode"] = name;
  return true;
}

void addSocial(Realm& realm) {
  realm.services[service::feedback.name] = feedback;
  realm.services[service::setInvitation.name] = setInvitation;
  realm.heartbeatParts.push_back([](Call& call, Field answer) {
    answer["playerUpdate"]["invited"] = call.realm.store.read(record::account, call.uuid)["invited"].Count();
  });
}
