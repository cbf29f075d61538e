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

std::vector<ServiceKind>& Kinds() {
    static std::vector<ServiceKind> kinds;
    return kinds;
}
}  // namespace

const std::vector<ServiceKind>& ServiceKind::All() {
    std::ranges::stable_sort(Kinds(), {}, [](auto& kind) { return std::ranges::find(Discovered, kind.Name); });
    return Kinds();
}

bool ServiceKind::Know(ServiceKind kind) {
    if (std::ranges::count(Kinds(), kind.Interface, &ServiceKind::Interface) > 0)
        throw std::logic_error("There is another service like " + kind.Name);
    Kinds().push_back(std::move(kind));
    return true;
}
