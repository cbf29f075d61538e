#pragma once
#include "framework/Settings.h"

struct PurchaseServiceSettings : ScriptableSettingsSingleton<PurchaseServiceSettings> {
    std::string AdjustEventName;  // under which purchases are reported; without one nothing is sold
    FIELDS(AdjustEventName)
};
