#pragma once
#include "services/ads/AdDecorator.h"

// What an ad has earned, told to the analytics and to the attribution service.
namespace FirebaseMeasureAdRevenue {
void LogAdRevenueEvent(const ImpressionData& impression);
}
namespace AdjustMeasureAdRevenue {
void LogAdRevenueEvent(const ImpressionData& impression);
}

// Reports each paid ad of a format to one of them.
template <class Format>
class AdRevenue : public AdDecorator<Format> {
public:
    AdRevenue(void (*report)(const ImpressionData&), std::unique_ptr<Format> adapter)
        : AdDecorator<Format>(std::move(adapter)) {
        this->Adapter->OnImpressionSuccess.Subscribe(report);
    }
};
