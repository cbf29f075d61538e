#include "battle/fight/AutoDestroyObject.h"

COMPONENT(AutoDestroyObject);
