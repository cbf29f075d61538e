#include "framework/Service.h"

#include <algorithm>
#include <stdexcept>

namespace {
// In this order they hear what becomes of the app, and get ready where their priority is the same.
const char* const Discovered[] = {
    "AdService",
    "CommandBusService",
    "DateTimeService",
    "PurchaseService",
    "MessageBusService",
    "RemoteConfigService",
    "WebRequestService",
    "AdjustAnalyticService",
    "FirebaseAnalyticService",
    "AuthenticatorService",
};

std::vector<ServiceType>& Kinds() {
    static std::vector<ServiceType> kinds;
    return kinds;
}
}  // namespace

const std::vector<ServiceType>& ServiceType::GetAll() {
    std::ranges::stable_sort(Kinds(), {}, [](auto& kind) { return std::ranges::find(Discovered, kind.Name); });
    return Kinds();
}

bool ServiceType::Register(ServiceType kind) {
    if (std::ranges::count(Kinds(), kind.Interface, &ServiceType::Interface) > 0)
        throw std::logic_error("There is another service like " + kind.Name);
    Kinds().push_back(std::move(kind));
    return true;
}
