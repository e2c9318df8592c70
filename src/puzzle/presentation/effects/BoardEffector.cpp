#include "puzzle/presentation/effects/BoardEffector.h"

COMPONENT(BoardEffector);
