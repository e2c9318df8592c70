#include "ui/ToggleHelpers.h"

COMPONENT(ToggleIndexHelper);
