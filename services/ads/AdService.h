#pragma once
#include "framework/Architecture.h"

// Ads, whoever sells them.
class IAdService : public IService {
public:
    // Whether a video waits to be shown.
    virtual bool IsReady() const = 0;
    // Shows it over everything else. The answer comes when it is gone: whether it was watched to its end. `placement`
    // says where in the game it was offered.
    virtual Task<bool> ShowRewardVideo(std::string placement) = 0;
};
