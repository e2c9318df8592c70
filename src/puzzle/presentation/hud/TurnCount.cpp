#include "puzzle/presentation/hud/TurnCount.h"

COMPONENT(TurnCount);
