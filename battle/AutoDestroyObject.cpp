#include "battle/AutoDestroyObject.h"

COMPONENT(AutoDestroyObject)
