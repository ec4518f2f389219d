// A message as text for the log: passwords, keys and session identifiers in it are hidden, at any depth.
// Every log of a message goes through this.
#pragma once

#include "datatree/BSONObject.h"

std::string masked(FieldView message);
