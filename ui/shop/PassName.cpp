#include "ui/shop/PassName.h"

#include "engine/device/Language.h"
#include "save/store/PurchaseProcess.h"
#include "ui/events/spec/EventSpec.h"

std::string GetPassNameWithNextDate(const std::string& passTextKey, const std::string& productId) {
    const std::string name = Tr(passTextKey);
    const std::optional<PurchaseProcess> product = PurchaseProcessFactory::CreateReward(productId);
    const bool belongsToEvent = product && product->Event && EventSpec::Exists(*product->Event);
    if (!belongsToEvent) return name;
    const EventTimeWindow& window = EventSpec::Get(*product->Event).Window;
    return window.IsShopOpen() ? name : name + " (" + window.GetNextEventStartMessage() + ")";
}
