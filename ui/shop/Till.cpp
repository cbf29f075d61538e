#include "ui/shop/Till.h"

#include "panels/SceneRoot.h"
#include "panels/Tell.h"
#include "panels/UIReward.h"
#include "panels/UIWaitting.h"
#include "services/store/PurchaseService.h"

void Till::Celebrate(const std::vector<LootData>& goods) {
    if (auto* popup = FindPanel<UIReward>()) popup->ShowReward(goods, false, "");
}

void Till::Pay(const std::string& product, std::function<void()> paid) {
    Panel<UIWaitting>().Show();
    PurchaseService::Purchase(product, [paid](bool isPaid, const std::vector<LootData>& goods) {
        if (auto* spinner = FindPanel<UIWaitting>()) spinner->Hide();
        if (!isPaid) return Tell("Purchase Failed");
        Celebrate(goods);
        if (paid) paid();
    });
}
