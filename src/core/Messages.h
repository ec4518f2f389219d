// The player's mail, as the server sent it.
#pragma once

#include "core/DataEngine.h"
#include "datatree/Field.h"

// Files letters, and does what hidden messages bring: gifts, hot fixes, prices that this device does not
// know. Each has its effect once, however often it comes, and the server is told that it need not come again.
void takeMessages(DataEngine& i, FieldView messages);

// Puts a letter to the others. One `umid` is there once.
void fileMessage(DataEngine& i, FieldView message);

// --- The mailbox. A letter is meant by its `umid`; nothing happens if it is not there any more.
//
// What he has collected or thrown away on one device is gone on all: its `umid` stays among the keys that
// each heartbeat tells the server.

FieldView getMessageByUMID(const DataEngine& i, std::string_view umid);
bool canClaim(FieldView message);  // it brings something, and he does not have it yet
// True: now he has it, and the letter says so.
bool claimMessage(DataEngine& i, std::string_view umid);
void deleteMessageByUMID(DataEngine& i, std::string_view umid);

Value messageUntil(FieldView message);  // then it goes, with what he hasn't collected

// Drops what he is done with elsewhere, and what is old: claimed rewards after an hour, a city's rewards after 12,
// everything after two days, and then the oldest of more than the settings allow.
void trimMessages(DataEngine& i);
