#include "services/store/PurchaseService.h"

#include "content/store/Product.h"
#include "engine/base/Log.h"
#include "engine/device/Task.h"
#include "engine/script/Script.h"
#include "framework/Events.h"
#include "framework/Texts.h"
#include "save/store/Purchases.h"

namespace {
// No store sells this game yet. A moment of waiting plays the part of one; scripts say how it ends.
bool isPaid = true;

const ScriptCommand store(
    "store buy|cancel", "how purchases end from now on",
    [](ScriptWords& words) {
        if (words.Take("buy")) isPaid = true;
        else if (words.Take("cancel")) isPaid = false;
        else throw ScriptFault{"a purchase ends with buy or cancel"};
    },
    ScriptCommand::Lasting);

using Answer = std::function<void(bool, const std::vector<LootData>&)>;

Task<> Sell(std::string product, Answer done) {
    Log("[PurchaseService] " + product);
    co_await RealDelay(1);
    if (!isPaid) co_return done(false, {});
    auto goods = Purchases::Grant(product);
    done(true, goods);
    On::PurchaseRewarded.Post(product);
}
}  // namespace

std::string PurchaseService::GetPrice(const std::string& product) {
    return "$" + MathHelper::PriceShow(Base::Product[product].Price);
}

void PurchaseService::Purchase(const std::string& product, Answer done) { Sell(product, std::move(done)); }
