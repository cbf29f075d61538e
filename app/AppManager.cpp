#include "app/AppManager.h"

#include "engine/App.h"
#include "framework/Events.h"
#include "services/account/PendingUploads.h"
#include "services/ads/AdsManager.h"
#include "services/analytics/FirebaseManager.h"
#include "services/analytics/PurchaseRevenue.h"
#include "services/device/NotificationManager.h"
#include "services/remote/UserTierDefinition.h"
#include "services/store/PurchaseService.h"

namespace {
void OnPurchaseCompleted(const PurchaseComplete& purchase) {
    TrackRevenue(purchase, Game().GetService<IPurchaseService>()->GetProduct(purchase.ProductId));
    if (!purchase.ProductId.empty()) PendingUploads::UploadAfterPurchase();
}
}  // namespace

void AppManager::BeforeInit() {
    FirebaseManager::Init();
    AdsManager::Init();
    static const Subscription backgroundSubscription = On::Background.Listen(NotificationManager::Alert);
    static const Subscription purchaseSubscription = On::PurchaseCompleted.Listen(OnPurchaseCompleted);
    // Uploads start after the first LoadSuccess event, because the saved game is incomplete before it.
    static std::optional<Subscription> loadSubscription = On::LoadSuccess.Listen([] {
        loadSubscription.reset();
        PendingUploads::RunUploadLoop();
    });
    UserTierDefinition::FetchUserTierDefinition();
}
