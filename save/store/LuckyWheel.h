#pragma once
#include "save/Record.h"

// The wheel that appears after elite waves.
class LuckyWheelSave : public BaseDataSave {
public:
    uint64_t SpinCount = 0;
    FIELDS(SpinCount)

    uint64_t IncreSpinCount() { return ++SpinCount; }
};

namespace Save {
inline LuckyWheelSave LuckyWheel;
}
