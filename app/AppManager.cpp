/*
 * Hooks the services up to the game's events: entering the background, a completed purchase and a
 * loaded game. ConnectServices also initialises Firebase and the ads, and requests the user tier.
 */
#include "app/AppManager.h"

#include "engine/App.h"
#include "framework/Events.h"
#include "services/account/PendingUploads.h"
#include "services/ads/AdsManager.h"
#include "services/analytics/FirebaseManager.h"
#include "services/analytics/PurchaseRevenue.h"
#include "services/device/NotificationManager.h"
#include "services/remote/RemoteConfigService.h"
#include "services/remote/UserTierDefinition.h"
#include "services/store/PurchaseService.h"

namespace {
// Revenue is tracked for each completed purchase, but the upload needs a product id.
void OnPurchaseCompleted(const PurchaseComplete& purchase) {
    TrackRevenue(purchase, Game().GetService<IPurchaseService>()->GetProduct(purchase.ProductId));
    if (!purchase.ProductId.empty()) PendingUploads::UploadAfterPurchase();
}

// Starts the upload loop, unless it is already running.
void StartUploadLoop() {
    // Never reset, so a further LoadSuccess event, such as after another load, does not start a
    // second loop beside the first.
    static bool isRunning = false;
    if (isRunning) return;
    isRunning = true;
    PendingUploads::RunUploadLoop();
}
}  // namespace

void AppManager::ConnectServices() {
    CopyRemoteValuesToRecordAfterFetch();
    FirebaseManager::Init();
    AdsManager::Init();
    // The subscriptions are static so that they outlast this call.
    static const Subscription backgroundSubscription = On::Background.Listen(NotificationManager::Alert);
    static const Subscription purchaseSubscription = On::PurchaseCompleted.Listen(OnPurchaseCompleted);
    // The saved game is incomplete before this event, so it must not be uploaded earlier.
    static const Subscription loadSubscription = On::LoadSuccess.Listen(StartUploadLoop);
    UserTierDefinition::FetchUserTierDefinition();
}
