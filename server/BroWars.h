// Wars of brotherhoods. One lasts a day, and some minutes in which nobody can attack any more. Whatever is due in it
// happens when one of the two records is next touched.
//
// What only the server knows of a war lies in the record as `war`: since when a brotherhood looks for an opponent, or
// the ubid of the one that it fights `with`. One that the server has made lies there whole, as `made`, beside the
// `attacks` that its members are going to make. What battles bring that are still under way is `due` there.
#pragma once

#include "server/Realm.h"

namespace wars {

// Against who is looking for one, too; or it looks for one from now on.
void search(Realm& realm, const std::string& ubid);
void playOn(Realm& realm, const std::string& ubid);

// The other one's record, as it lies on the server. Nothing: there is no war.
FieldView opponent(Realm& realm, FieldView brotherhood);

// Some of its members, whose place among their own is most like the asker's. He can attack them for a while.
BSONObject offer(Realm& realm, std::string_view asker);
// One of them, as he stands. Nothing: he was not offered, or too long ago.
BSONObject find(Realm& realm, std::string_view asker, const std::string& id);
// A member has attacked one of them.
void count(Realm& realm, std::string_view attacker, const std::string& id, FieldView report);

}  // namespace wars
