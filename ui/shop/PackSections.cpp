// The sections of the shop that sell diamonds and coins.
#include "engine/screen/FillRows.h"
#include "panels/RecordView.h"
#include "save/store/Purchases.h"
#include "ui/shop/UIGemItem.h"
#include "ui/shop/UIGoldItem.h"

namespace {
class UIShopGem : public RecordView<> {
public:
    Object* content = nullptr;
    const Template* prb = nullptr;  // a pack
    Object* objOnlyOnce = nullptr;  // visible while at least one pack is doubled
    FIELDS(content, prb, objOnlyOnce)

protected:
    void OnStart() override {
        FillRows(*content, *prb, Base::Gem, [](UIGemItem& item, const GemEntity& pack) { item.Set(pack); });
    }
    void Redraw() override {
        auto isDoubled = [](const GemEntity& pack) { return Purchases::IsFirstGemPurchase(pack.Product); };
        objOnlyOnce->SetActive(std::ranges::any_of(Base::Gem, isDoubled));
    }
};
COMPONENT(UIShopGem);

class UIShopGold : public Component {
public:
    Object* content = nullptr;
    const Template* prb = nullptr;  // a pack
    FIELDS(content, prb)

protected:
    void OnStart() override {
        FillRows(*content, *prb, Base::Gold, [](UIGoldItem& item, const GoldEntity& pack) { item.Set(pack); });
    }
};
COMPONENT(UIShopGold);
}  // namespace
