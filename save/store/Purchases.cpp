#include "save/store/Purchases.h"

#include "content/battle/Hero.h"
#include "content/progression/Pet.h"
#include "content/store/Money.h"
#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
#include "save/Loot.h"
#include "save/player/General.h"
#include "save/store/PurchaseEvent.h"

namespace {
constexpr const char* FirstGemShop = "FirstGemShop";

std::vector<LootData> GoodsOf(const std::string& product) {
    for (auto& pack : Base::Gem)
        if (pack.Product == product)
            return {{CurrencyType::Diamond, uint64_t(pack.Quantity) * (Purchases::IsFirstGem() ? 2 : 1)}};
    for (auto& hero : Base::Hero)
        if (hero.Cost && hero.Cost->Product == product) return {{LootType::Hero, hero.Id}};
    for (auto& pet : Base::Pet)
        if (pet.Cost && pet.Cost->Product == product) return {{LootType::Pet, pet.Id}};
    return {};
}
}  // namespace

bool Purchases::IsFirstGem() { return Preferences::Number(FirstGemShop, 1) == 1; }

std::vector<LootData> Purchases::Grant(const std::string& product) {
    std::vector<LootData> goods = GoodsOf(product);
    if (goods.empty()) {
        LogError("Invalid Product Id " + product);
        return {};
    }
    if (goods[0].Currency()) {
        Preferences::Set(FirstGemShop, 0);
        Save::General.SetAds(false);
        Save::General.Save();
    }
    Utils::Loot(goods, "Gem Shop");
    Save::PurchaseEventSave.SetDataPurchase(product);
    return goods;
}
