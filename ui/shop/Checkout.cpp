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

namespace {
// Who asked last.
struct Customer {
    std::string Product;
    Ref<SceneRoot> Scene;
    Hold Spinner = {};  // while the store has yet to answer
} customer;

// What has become the player's, until he has been shown it.
struct Delivery {
    std::vector<LootData> Goods;
    std::string Pass;      // the term of what it unlocks
    std::string Progress;  // that has it
    std::string Product;   // that he has paid for
    FIELDS(Goods, Pass, Progress, Product)

    bool operator==(const Delivery&) const = default;
    bool IsHere() const { return Progress == Save::General.Progress; }
};
const StoredList<Delivery> unseen("Store/Unseen");

const char* WhyNot(PurchaseStatus status) {
    if (status == PurchaseStatus::ExistingPurchasePending) return "Purchase Pending";
    if (status == PurchaseStatus::Unknown) return "Purchase Unanswered";
    return "Purchase Failed";
}

// He has his answer.
void LetGo(const std::string& product) {
    if (product == customer.Product) customer = {};
}

// He need not stay: whatever is paid after all is shown in the menu, as soon as nothing else is open there.
void ShowFailure(const PurchaseError& error) {
    LetGo(error.ProductId);
    ShowToast(WhyNot(error.ErrorType));
}

// The screen where he pays shows by itself what it opens or unlocks.
void ShowToCustomer(const PurchaseProcess& process) {
    if (process.Reward.empty()) return;
    const CurrencyData* money = process.Reward[0].Currency();
    CurrencyBar* bar = process.Arrival == RewardAnimation::PopUp ? nullptr : CurrencyBar::FindOnScreen(money->Type);
    if (!bar) return Rewards::Show(process.Reward);
    bool inStream = process.Arrival == RewardAnimation::Stream;
    if (!inStream) Sound::Play("UICommon/coin_float");
    bar->AnimateGain(money->Value, {}, inStream);
}

HeldFlag looking;  // at what he has just been shown, which is still on the list

Task<> TakeOffOnceSeen(std::vector<Delivery> shown) {
    Hold look = looking.Acquire();
    co_await RealDelay(Reaction::GlanceTime);
    std::vector<Delivery> left = unseen.Read();
    for (const Delivery& delivery : shown)
        if (auto seen = std::ranges::find(left, delivery); seen != left.end()) left.erase(seen);
    unseen.Write(left);
    Preferences::Flush();
}

// Noted also for who waits for it, as the game may die before he sees it.
void PutOnList(const PurchaseProcess& process) {
    std::vector<LootData> goods = process.Reward;
    goods.insert(goods.end(), process.Extras.begin(), process.Extras.end());
    std::vector<Delivery> deliveries = {{goods, process.Unlocked, Save::General.Progress, process.Product}};
    if (process.IncludedPass)
        deliveries.push_back({{}, EventDefinition::Get(*process.IncludedPass).PassName, Save::General.Progress});
    for (const Delivery& delivery : deliveries) unseen.Add(delivery);
    if (process.Product != customer.Product || !customer.Scene) return;
    ShowToCustomer(process);
    TakeOffOnceSeen(deliveries);
}

// When its event comes back, if he has paid too late to use it now.
std::string ReturnOf(const std::string& product) {
    auto process = PurchaseProcessFactory::CreateReward(product);
    if (!process || !process->Event || !EventSpec::Exists(*process->Event)) return "";
    const EventWindow& window = EventSpec::Get(*process->Event).Window;
    return window.IsShopOpen() ? "" : " (" + window.GetReturnText() + ")";
}

// The screen where he pays closes with its event, and shows him nothing more.
void LeaveWith(GameEvent event) {
    auto process = PurchaseProcessFactory::CreateReward(customer.Product);
    if (process && process->Event == event) customer.Scene = {};
}

const Subscription listening[] = {
    On::PurchaseProcessing.Listen([](const std::string&) { customer.Spinner = ShowSpinner(); }),
    On::PurchaseFailed.Listen(ShowFailure),
    On::PurchaseGranted.Listen(PutOnList),
    On::PurchaseRewarded.Listen(LetGo),
    On::EventPeriodChanged.Listen(LeaveWith),
};
}  // namespace

void Checkout::StartPurchase(const std::string& productId) {
    std::optional<PurchaseProcess> process = PurchaseProcessFactory::CreateReward(productId);
    if (!process) return ShowToast("Purchase Failed");
    if (process->IsSoldOut) return ShowToast("You have run out of purchases");
    // If this very one is ordered, the store says so itself.
    if (Purchases::IsIncludedInPendingOrder(*process)) return ShowToast("Purchase Pending");
    auto* service = Game().GetService<IPurchaseService>();
    if (service && service->IsBusy()) return;  // he has tapped twice
    if (CloudSaveOffer::AskBeforeGranting([productId] { StartPurchase(productId); })) return;
    customer = {productId, SceneRoot::GetCurrent()};
    if (service && service->Purchase(productId)) return;
    customer = {};
    ShowToast("The store is not available");
}

bool Checkout::HasUnseenPurchases() {
    return !looking && !unseen.IsEmpty() && std::ranges::any_of(unseen.Read(), &Delivery::IsHere);
}

void Checkout::ShowUnseenPurchases() {
    std::vector<Delivery> shown = unseen.Read();
    std::erase_if(shown, std::not_fn(&Delivery::IsHere));
    TakeOffOnceSeen(shown);
    std::vector<LootData> goods;
    std::vector<std::string> passes;
    for (const Delivery& delivery : shown) {
        goods.insert(goods.end(), delivery.Goods.begin(), delivery.Goods.end());
        if (!delivery.Pass.empty()) AddIfMissing(passes, Tr(delivery.Pass) + ReturnOf(delivery.Product));
    }
    std::string names;  // in one toast, as each would take the place of the one before
    for (const std::string& pass : passes) names += (names.empty() ? "" : ", ") + pass;
    if (!names.empty()) GetPanel<UIToast>().Show(Tr("Store/Premium_Yours", names));
    if (!goods.empty()) Rewards::Show(goods);
}
