#pragma once
#include "engine/Fields.h"

ENUM(VipMemberType, Normal, Premium)
