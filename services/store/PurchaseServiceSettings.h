#pragma once
#include "framework/Settings.h"

struct PurchaseServiceSettings : ScriptableSettingsSingleton<PurchaseServiceSettings> {
    std::string AdjustEventName;  // name of the event that reports purchases; if it is empty, purchases are disabled
    FIELDS(AdjustEventName)
};
