// Who has robbed a member is wanted by his brotherhood, if the member asks for it. Any member can avenge it, once.
#pragma once

#include "datatree/BSONObject.h"

struct Call;
struct Realm;

namespace wanted {

// The asker posts who attacked him, from one of his own reports. False: there is none that could be posted.
bool post(Call& call, const std::string& ubid, const std::string& urid);
// An entry of his own brotherhood, whoever avenges it. Nothing: there is none, or he is wanted himself.
FieldView find(Realm& realm, std::string_view avenger, const std::string& urid);
void avenged(Realm& realm, std::string_view avenger, const std::string& urid);

}  // namespace wanted
