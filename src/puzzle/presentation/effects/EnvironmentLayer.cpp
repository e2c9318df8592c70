#include "puzzle/presentation/effects/EnvironmentLayer.h"

COMPONENT(EnvironmentLayer);
