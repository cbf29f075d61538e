#include "ui/shop/Till.h"

#include "engine/device/Language.h"
#include "engine/sound/Sound.h"
#include "framework/Events.h"
#include "framework/storage/StoredList.h"
#include "panels/dialogs/Tell.h"
#include "panels/dialogs/UILoading.h"
#include "panels/dialogs/UIToast.h"
#include "panels/dialogs/UIWaitting.h"
#include "panels/rewards/CurrencyBar.h"
#include "panels/rewards/UIReward.h"
#include "save/store/Purchases.h"
#include "services/store/PurchaseService.h"
#include "ui/menu/MenuGameScene.h"

namespace {
// Who asked last.
struct Customer {
    std::string Product;
    Ref<SceneRoot> Scene;
    std::function<void()> Paid;
} customer;
std::string awaited;  // the product that the spinner turns for
const StoredList<LootData> lateGoods("Store/NotYetShown");
const StoredList<std::string> lateUnlocks("Store/NotYetTold");  // terms of passes

void ShowSpinner(const std::string& product) {
    awaited = product;
    if (auto* spinner = FindPanel<UIWaitting>()) spinner->Show();
}

void HideSpinner(const std::string& product) {
    if (product != awaited) return;
    awaited.clear();
    if (auto* spinner = FindPanel<UIWaitting>()) spinner->Hide();
}

// He need not stay: whatever is paid after all is shown wherever he is by then.
void ShowFailure(const PurchaseError& error) {
    HideSpinner(error.ProductId);
    if (error.ProductId == customer.Product) customer = {};
    Tell(error.ErrorType == PurchaseStatus::ExistingPurchasePending ? "Purchase Pending" : "Purchase Failed");
}

// He is in the menu, and no loading panel covers it.
bool IsInSight() {
    auto* loading = FindPanel<UILoading>();
    return MenuGameScene::S() && !(loading && loading->content->IsOn());
}

// One toast for all, as each takes the place of the one before.
void TellUnlocked(const std::vector<std::string>& passes) {
    auto* toast = FindPanel<UIToast>();
    if (!toast) {
        for (const std::string& pass : passes) lateUnlocks.Add(pass);
        return;
    }
    std::string names;
    for (const std::string& pass : passes) names += (names.empty() ? "" : ", ") + Tr(pass);
    toast->Show(Tr("Store/Premium_Yours", names));
}

void ShowGoods(const PurchaseProcess& process) {
    std::vector<LootData> goods = process.Reward;
    bool isAwaited = process.Product == customer.Product && customer.Scene;
    if (!isAwaited) {  // else the screen where he pays shows what it opens or unlocks
        if (!process.Unlocks.empty()) TellUnlocked({process.Unlocks});
        // The piggy bank's diamonds fly by themselves, but only to a counter that is there.
        bool hasFlown = process.FliesToBar && IsInSight() && CurrencyBar::Of(CurrencyType::Diamond);
        if (!hasFlown) goods.insert(goods.end(), process.Opens.begin(), process.Opens.end());
    }
    if (goods.empty()) return;
    if (!IsInSight()) {
        for (const LootData& reward : goods) lateGoods.Add(reward);
        return;
    }
    CurrencyBar* bar = process.FliesToBar ? CurrencyBar::Of(goods[0].Currency()->Type) : nullptr;
    if (!bar) return Till::Celebrate(goods);
    Sound::Play("UICommon/coin_float");
    bar->Receive(goods[0].Currency()->Value, {});
}

void TellCustomer(const std::string& product) {
    HideSpinner(product);
    if (product != customer.Product) return;
    Customer served = std::exchange(customer, {});
    if (served.Scene && served.Paid) served.Paid();
}

const Subscription listening[] = {
    On::PurchaseProcessing.Listen(ShowSpinner),
    On::PurchaseFailed.Listen(ShowFailure),
    On::PurchaseGranted.Listen(ShowGoods),
    On::PurchaseRewarded.Listen(TellCustomer),
};
}  // namespace

void Till::Celebrate(const std::vector<LootData>& goods) {
    if (auto* popup = FindPanel<UIReward>()) popup->ShowReward(goods, false, "");
}

void Till::Pay(const std::string& product, std::function<void()> paid) {
    std::optional<PurchaseProcess> process = PurchaseProcessFactory::CreateReward(product);
    if (!process) return Tell("Purchase Failed");
    if (process->IsOwned || process->IsSoldOut) return Tell("You have run out of purchases");
    auto* service = Game().GetService<IPurchaseService>();
    if (service && service->IsBusy()) return;  // he has tapped twice
    customer = {product, SceneRoot::Current(), std::move(paid)};
    if (!service || !service->Purchase(product)) Tell("The store is not available");
}

void Till::ShowLateGoods() {
    if (auto* service = Game().GetService<IPurchaseService>()) service->GrantPending();
    std::vector<std::string> passes = lateUnlocks.Read();
    std::vector<LootData> goods = lateGoods.Read();
    if (passes.empty() && goods.empty()) return;
    lateUnlocks.Write({});
    lateGoods.Write({});
    Preferences::Flush();
    if (!passes.empty()) TellUnlocked(passes);
    if (!goods.empty()) Celebrate(goods);
}
