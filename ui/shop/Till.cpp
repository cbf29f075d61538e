#include "ui/shop/Till.h"

#include "services/store/PurchaseService.h"
#include "ui/menu/MenuGameScene.h"

void Till::Celebrate(const std::vector<LootData>& goods) {
    if (auto* menu = MenuGameScene::S()) menu->Reward->ShowReward(goods, false, "");
}

void Till::Pay(const std::string& product, std::function<void()> paid) {
    MenuGameScene::S()->Waitting->Show();
    PurchaseService::Purchase(product, [paid](bool isPaid, const std::vector<LootData>& goods) {
        if (auto* menu = MenuGameScene::S()) menu->Waitting->Hide();
        if (!isPaid) return MenuGameScene::Tell("Purchase Failed");
        Celebrate(goods);
        if (paid) paid();
    });
}
