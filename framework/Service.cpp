#include "framework/Service.h"

#include <algorithm>
#include <stdexcept>

namespace {
// The order in which services receive app events, such as pause and resume. Services with the same priority also start
// in this order.
const char* const NotificationOrder[] = {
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

std::vector<ServiceType>& GetTypes() {
    static std::vector<ServiceType> types;
    return types;
}
}  // namespace

const std::vector<ServiceType>& ServiceType::GetAll() {
    std::ranges::stable_sort(GetTypes(), {},
                             [](auto& type) { return std::ranges::find(NotificationOrder, type.Name); });
    return GetTypes();
}

bool ServiceType::Register(ServiceType type) {
    if (std::ranges::count(GetTypes(), type.Interface, &ServiceType::Interface) > 0)
        throw std::logic_error("There is another service like " + type.Name);
    GetTypes().push_back(std::move(type));
    return true;
}
