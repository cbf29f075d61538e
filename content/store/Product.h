#pragma once
#include "engine/Fields.h"

ENUM(ProductType, Consumable, NonConsumable, Subscription)
