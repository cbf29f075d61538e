#include "ui/shop/Checkout.h"

#include "engine/device/Language.h"
#include "engine/screen/Reaction.h"
#include "engine/sound/Sound.h"
#include "framework/Events.h"
#include "framework/storage/StoredList.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/dialogs/UIToast.h"
#include "panels/rewards/CurrencyBar.h"
#include "panels/rewards/Rewards.h"
#include "save/Search.h"
#include "save/events/EventPeriods.h"
#include "save/player/General.h"
#include "save/store/Purchases.h"
#include "services/store/PurchaseService.h"
#include "ui/events/spec/EventSpec.h"
#include "ui/settings/CloudSaveOffer.h"
#include "ui/settings/CloudSaveWaits.h"
#include "ui/shop/JoinWithCommas.h"

namespace {
// The most recently started purchase.
struct CurrentPurchase {
    std::string Product;
    Ref<SceneRoot> Scene;
    ScopedHold Spinner = {};  // released when the store replies
} currentPurchase;

// Goods that the player has received but not seen yet.
struct Delivery {
    std::vector<LootData> Goods;
    std::string PassTextKey;  // translation key for the name of the unlocked pass
    std::string SavedGameId;  // ID of the saved game that received the goods
    std::string Product;      // product that the player has paid for
    FIELDS(Goods, StoredAs("Pass") = PassTextKey, StoredAs("Progress") = SavedGameId, Product)

    bool operator==(const Delivery&) const = default;
    bool IsForCurrentSave() const { return SavedGameId == Save::General.SavedGameId; }
};
const StoredList<Delivery> unseen("Store/Unseen");

const char* GetErrorTerm(PurchaseStatus status) {
    if (status == PurchaseStatus::ExistingPurchasePending) return "Purchase Pending";
    if (status == PurchaseStatus::Unknown) return "Purchase Unanswered";
    return "Purchase Failed";
}

// Clears the current purchase after the store has replied.
void ClearCurrentPurchase(const std::string& product) {
    if (product == currentPurchase.Product) currentPurchase = {};
}

// Shows an error, and lets the player continue. If the payment succeeds later, the menu shows the purchased goods.
void ShowFailure(const PurchaseError& error) {
    ClearCurrentPurchase(error.ProductId);
    ShowToast(GetErrorTerm(error.ErrorType));
}

// Returns the counter into which the purchased currency flies. Returns nullptr if a pop-up shows the goods instead.
CurrencyBar* FindAnimatedCounter(const PurchaseProcess& process) {
    if (process.Animation == RewardAnimation::PopUp) return nullptr;
    return CurrencyBar::FindVisibleCounter(process.Reward.front().AsCurrency()->Type);
}

void AnimateCurrencyGain(CurrencyBar& counter, const PurchaseProcess& process) {
    constexpr Point screenCenter;
    const uint64_t amount = process.Reward.front().AsCurrency()->Value;
    const auto arrival = process.Animation == RewardAnimation::Stream ? IconArrival::OneByOne : IconArrival::Together;
    if (arrival == IconArrival::Together) Sound::Play("UICommon/coin_float");
    counter.AnimateGain(amount, screenCenter, arrival);
}

// Shows the purchased goods on the screen where the player has bought them. Does nothing for products without goods,
// such as a pass, because the screen that sells the pass then shows the pass as unlocked.
void ShowOnCurrentScreen(const PurchaseProcess& process) {
    if (process.Reward.empty()) return;
    CurrencyBar* counter = FindAnimatedCounter(process);
    if (counter) AnimateCurrencyGain(*counter, process);
    else Rewards::Show(process.Reward);
}

HeldFlag isShowingGoods;  // set while the player looks at goods that are still in the stored list

void RemoveFromUnseen(const std::vector<Delivery>& seenDeliveries) {
    std::vector<Delivery> remaining = unseen.Read();
    for (const Delivery& seenDelivery : seenDeliveries) {
        const auto entry = std::ranges::find(remaining, seenDelivery);
        if (entry != remaining.end()) remaining.erase(entry);
    }
    unseen.Write(remaining);
    Preferences::Flush();
}

// Removes deliveries from the stored list when the player has had time to see them.
Task<> RemoveAfterGlance(std::vector<Delivery> shownDeliveries) {
    const ScopedHold showingGoods = isShowingGoods.SetTemporarily();
    co_await RealTimeDelay(Reaction::GlanceTime);
    RemoveFromUnseen(shownDeliveries);
}

Delivery CreateMainDelivery(const PurchaseProcess& process) {
    Delivery delivery{.Goods = process.Reward,
                      .PassTextKey = process.UnlockedPassTextKey,
                      .SavedGameId = Save::General.SavedGameId,
                      .Product = process.Product};
    delivery.Goods.insert(delivery.Goods.end(), process.ExtraRewards.begin(), process.ExtraRewards.end());
    return delivery;
}

Delivery CreatePassDelivery(GameEvent passEvent) {
    const std::string& passTextKey = EventDefinition::Get(passEvent).PassNameTextKey;
    return {.PassTextKey = passTextKey, .SavedGameId = Save::General.SavedGameId};
}

// Returns a delivery with all goods of a purchase. A delivery can name only one pass, so a pass that the product
// includes in addition has its own delivery.
std::vector<Delivery> CreateDeliveries(const PurchaseProcess& process) {
    std::vector<Delivery> deliveries = {CreateMainDelivery(process)};
    if (process.IncludedPass) deliveries.push_back(CreatePassDelivery(*process.IncludedPass));
    return deliveries;
}

// Stores the goods before they are shown, because the game may crash in between.
void StoreAndShow(const PurchaseProcess& process) {
    const std::vector<Delivery> deliveries = CreateDeliveries(process);
    for (const Delivery& delivery : deliveries) unseen.AppendToStorage(delivery);
    const bool isOnPurchaseScreen = process.Product == currentPurchase.Product && currentPurchase.Scene;
    if (isOnPurchaseScreen) {
        ShowOnCurrentScreen(process);
        RemoveAfterGlance(deliveries);
    }
}

// Returns nullopt if the product does not exist.
std::optional<PurchaseProcess> FindProduct(const std::string& productId) {
    return PurchaseProcessFactory::CreateReward(productId);
}

// Returns a text with the date on which a seasonal event starts again, if the product belongs to such an event and the
// event is over. Otherwise, returns an empty string.
std::string GetEventReturnText(const std::string& productId) {
    const std::optional<PurchaseProcess> process = FindProduct(productId);
    const bool belongsToEvent = process && process->Event && EventSpec::Exists(*process->Event);
    if (!belongsToEvent) return "";
    const EventTimeWindow& window = EventSpec::Get(*process->Event).Window;
    return window.IsShopOpen() ? "" : " (" + window.GetNextEventStartMessage() + ")";
}

// If the event period ends, lets the menu show the purchased goods, because the event's screen closes.
void OnEventPeriodEnded(GameEvent event) {
    const std::optional<PurchaseProcess> process = FindProduct(currentPurchase.Product);
    const bool belongsToEvent = process && process->Event == event;
    if (belongsToEvent) currentPurchase.Scene = {};
}

bool IsStoreBusy() {
    auto* store = Game().GetService<IPurchaseService>();
    return store && store->IsBusy();
}

void AbortPurchase(const std::string& reasonTextKey) {
    currentPurchase = {};
    ShowToast(reasonTextKey);
}

// If the cloud save conflicts with the saved game on this device, asks the player to choose one of them, and then
// starts the purchase again. Returns false if there is no conflict.
bool PostponePurchaseIfSavesConflict(const std::string& productId) {
    auto retryPurchase = [productId] { Checkout::StartPurchase(productId); };
    return CloudSaveOffer::AskToResolveSaveConflict(retryPurchase);
}

// Returns false if the store is not available.
bool SendOrderToStore(const std::string& productId) {
    auto* store = Game().GetService<IPurchaseService>();
    return store && store->Purchase(productId);
}

// Orders a product at the store. The events of the store determine what happens next.
void OrderProduct(const std::string& productId) {
    if (IsStoreBusy()) return;
    const bool isPostponed = PostponePurchaseIfSavesConflict(productId);
    if (isPostponed) return;
    currentPurchase = {.Product = productId, .Scene = SceneRoot::GetCurrent()};
    const bool isStoreAvailable = SendOrderToStore(productId);
    if (!isStoreAvailable) AbortPurchase("The store is not available");
}

std::vector<LootData> GetAllGoods(const std::vector<Delivery>& deliveries) {
    std::vector<LootData> goods;
    for (const Delivery& delivery : deliveries) goods.insert(goods.end(), delivery.Goods.begin(), delivery.Goods.end());
    return goods;
}

// Returns the translated names of all unlocked passes, for example "Hunter Pass, Snow Pass".
std::string ListUnlockedPasses(const std::vector<Delivery>& deliveries) {
    std::vector<std::string> passNames;
    for (const Delivery& delivery : deliveries) {
        const bool hasPass = !delivery.PassTextKey.empty();
        if (hasPass) AddIfMissing(passNames, Tr(delivery.PassTextKey) + GetEventReturnText(delivery.Product));
    }
    return JoinWithCommas(passNames);
}

// Returns the text key of the reason why the player cannot buy the product, or nullptr if the player can buy it. Does
// not check for a pending order of the same product, because the store reports such an order itself.
const char* FindPurchaseProblem(const std::optional<PurchaseProcess>& product) {
    if (!product) return "Purchase Failed";
    const bool isLimitReached = product->IsSoldOut;
    if (isLimitReached) return "You have run out of purchases";
    if (Purchases::IsOrderedInAnotherProduct(*product)) return "Purchase Pending";
    return nullptr;
}

const Subscription subscriptions[] = {
    On::PurchaseProcessing.Listen([](const std::string&) { currentPurchase.Spinner = ShowSpinner(); }),
    On::PurchaseFailed.Listen(ShowFailure),
    On::PurchaseGranted.Listen(StoreAndShow),
    On::PurchaseRewarded.Listen(ClearCurrentPurchase),
    On::EventPeriodEnded.Listen(OnEventPeriodEnded),
};
}  // namespace

void Checkout::StartPurchase(const std::string& productId) {
    const std::optional<PurchaseProcess> product = FindProduct(productId);
    const char* const problem = FindPurchaseProblem(product);
    if (problem) ShowToast(problem);
    else OrderProduct(productId);
}

bool Checkout::HasUnseenPurchases() {
    return !isShowingGoods && !unseen.IsEmpty() && std::ranges::any_of(unseen.Read(), &Delivery::IsForCurrentSave);
}

void Checkout::ShowUnseenPurchases() {
    std::vector<Delivery> deliveries = unseen.Read();
    std::erase_if(deliveries, std::not_fn(&Delivery::IsForCurrentSave));
    RemoveAfterGlance(deliveries);
    const std::string passNames = ListUnlockedPasses(deliveries);
    const std::vector<LootData> goods = GetAllGoods(deliveries);
    // A single toast for all passes, because each toast replaces the previous one.
    if (!passNames.empty()) GetPanel<UIToast>().Show(Tr("Store/Premium_Yours", passNames));
    if (!goods.empty()) Rewards::Show(goods);
}
