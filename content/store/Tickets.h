#pragma once
#include "engine/Fields.h"

ENUM(BuyEnergyType, Diamond, Ads)
