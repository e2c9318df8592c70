#include "puzzle/items/LastbloopController.h"

COMPONENT(LastbloopController);
