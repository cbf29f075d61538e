#include "ui/shop/CurrentOrder.h"

#include "panels/SceneRoot.h"
#include "save/events/EventPeriods.h"
#include "save/store/PurchaseProcess.h"
#include "ui/settings/CloudSaveWaits.h"

namespace {
struct Order {
    std::string Product;                // empty if there is no order
    Ref<SceneRoot> Scene;               // where the player has started the order
    bool HasEventScreenClosed = false;  // whether the event that sells the product has ended
    ScopedHold Spinner = {};
} order;

// The screen of an event closes at the end of its period.
void OnEventPeriodEnded(GameEvent event) {
    const auto product = PurchaseProcessFactory::CreateReward(order.Product);
    const bool isSoldByEvent = product && product->Event == event;
    if (isSoldByEvent) order.HasEventScreenClosed = true;
}
const Subscription subscription = On::EventPeriodEnded.Listen(OnEventPeriodEnded);
}  // namespace

void CurrentOrder::Start(const std::string& productId) {
    order = {.Product = productId, .Scene = SceneRoot::GetCurrent()};
}

void CurrentOrder::ShowSpinnerUntilEnd() { order.Spinner = ShowSpinner(); }

void CurrentOrder::End(const std::string& productId) {
    if (productId == order.Product) order = {};
}

bool CurrentOrder::IsPlayerWaitingFor(const std::string& productId) {
    return productId == order.Product && order.Scene && !order.HasEventScreenClosed;
}
