#pragma once
#include "services/ads/AdDecorator.h"

// Report the revenue of an ad to the analytics service and to the attribution service.
namespace FirebaseMeasureAdRevenue {
void LogAdRevenueEvent(const ImpressionData& impression);
}
namespace AdjustMeasureAdRevenue {
void LogAdRevenueEvent(const ImpressionData& impression);
}

// Calls `report` with the revenue of each displayed ad of a format.
template <class Format>
class AdRevenue : public AdDecorator<Format> {
public:
    AdRevenue(void (*report)(const ImpressionData&), std::unique_ptr<Format> adapter)
        : AdDecorator<Format>(std::move(adapter)) {
        this->Adapter->OnImpressionSuccess.Subscribe(report);
    }
};
