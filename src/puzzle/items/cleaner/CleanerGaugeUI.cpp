#include "puzzle/items/cleaner/CleanerGaugeUI.h"

COMPONENT(CleanerGaugeUI);
