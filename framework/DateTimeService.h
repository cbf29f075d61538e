#pragma once
#include "engine/base/DateTime.h"
#include "framework/Architecture.h"

// Synchronizes the game's clock with a time server. Retries until a server responds.
class IDateTimeService : public IService {
public:
    virtual DateTime NowUtc() const = 0;
};
