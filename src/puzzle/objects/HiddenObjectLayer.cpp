#include "puzzle/objects/HiddenObjectLayer.h"

COMPONENT(HiddenObjectLayer);
