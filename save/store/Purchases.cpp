#include "save/store/Purchases.h"

#include "engine/base/Log.h"
#include "framework/Events.h"
#include "framework/storage/StoredList.h"
#include "save/DatasaveManager.h"
#include "save/Loot.h"
#include "save/Search.h"
#include "save/player/General.h"
#include "save/store/PurchaseEvent.h"

namespace {
const StoredList<PaidPurchase> pending("Purchases/Pending");
const StoredList<std::string> ordered("Purchases/Ordered");

std::string GrantedKey(const PaidPurchase& purchase) { return "Purchases/Granted/" + purchase.Transaction; }
std::string UnreportedKey(const PaidPurchase& purchase) { return "Purchases/Unreported/" + purchase.Transaction; }

void Strike(const PaidPurchase& purchase) {
    pending.EraseIf([&](const PaidPurchase& noted) { return noted.Transaction == purchase.Transaction; });
}

// A screen that fails while it listens must not cost the player the rest of what he has paid for.
void Guarded(const std::string& product, const std::function<void()>& step) {
    try {
        step();
    } catch (const std::exception& e) {
        LogError("[Purchases] While granting " + product + ": " + e.what());
    }
}

void Give(const std::string& product, const PurchaseProcess& process) {
    Utils::Loot(process.Reward, process.Source);
    Guarded(product, process.OnReward);
    if (process.RemovesAds) Guarded(product, [] { Save::General.SetAds(false); });
    if (process.IsCounted) Guarded(product, [&] { Save::PurchaseEventSave.SetDataPurchase(product); });
}
}  // namespace

namespace Purchases {

GrantResult Grant(const PaidPurchase& purchase) {
    if (Preferences::Has(GrantedKey(purchase))) return GrantResult::GrantedBefore;
    Strike(purchase);
    pending.Add(purchase);
    Preferences::Flush();

    std::optional<PurchaseProcess> process = PurchaseProcessFactory::CreateReward(purchase.Product);
    if (!process) {
        LogError("[Purchases] Invalid Product Id " + purchase.Product);
        return GrantResult::Impossible;
    }
    process->Reward = Utils::Settle(process->Reward);

    Hold together = Preferences::Together();
    Give(purchase.Product, *process);
    Strike(purchase);
    EndOrder(purchase.Product);
    Preferences::Set(GrantedKey(purchase), purchase.Product);
    Preferences::Set(UnreportedKey(purchase), purchase.Product);
    DatasaveManager::Write();
    together.Release();

    Guarded(purchase.Product, [&] { On::PurchaseGranted.Post(*process); });
    Guarded(purchase.Product, [&] { On::PurchaseRewarded.Post(purchase.Product); });
    return GrantResult::Granted;
}

bool IsUnreported(const PaidPurchase& purchase) { return Preferences::Has(UnreportedKey(purchase)); }

void NoteReported(const PaidPurchase& purchase) { Preferences::Delete(UnreportedKey(purchase)); }

bool IsKept() { return Preferences::Flush(); }

std::vector<PaidPurchase> Pending() { return pending.Read(); }

void BeginOrder(const std::string& product) {
    if (!Holds(ordered.Read(), product)) ordered.Add(product);
    Preferences::Flush();
}

void EndOrder(const std::string& product) {
    ordered.EraseIf([&](const std::string& other) { return other == product; });
    Preferences::Flush();
}

void SetOrdered(const std::vector<std::string>& products) { ordered.Write(products); }

bool IsUnderWay(const std::string& product) {
    return Holds(ordered.Read(), product) || std::ranges::count(Pending(), product, &PaidPurchase::Product) > 0;
}

bool IsFirstGem() { return Preferences::Number(FirstGemShop, 1) == 1 && !Save::General.HasBoughtGems; }

}  // namespace Purchases
