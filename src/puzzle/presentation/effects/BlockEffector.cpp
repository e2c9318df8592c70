#include "puzzle/presentation/effects/BlockEffector.h"

COMPONENT(BlockEffector);
