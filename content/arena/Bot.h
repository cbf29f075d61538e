#pragma once
#include "engine/Fields.h"

ENUM(BotType, Noob, Casual, MidCore, HardCore, Pro)
