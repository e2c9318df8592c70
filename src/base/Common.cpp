#include "base/Common.h"
