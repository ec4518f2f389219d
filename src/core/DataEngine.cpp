#include "core/DataEngine.h"
