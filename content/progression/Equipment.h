#pragma once
#include "engine/Fields.h"

ENUM(SetEquipmentType, Iron, Wukong, Super, Captain, Swat, Thor, Bat)
