#pragma once
#include "engine/world/Object.h"
#include "modes/arena/ArenaPay.h"

// Lets the icons of a match's pay spring up there: gains in green, lost medals in red.
void ShowPay(const ArenaPay& pay, Object& parent);
