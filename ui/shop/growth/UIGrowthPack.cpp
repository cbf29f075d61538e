// The ladder of rewards for won zones, with a free track and two for money.
#include "engine/screen/Button.h"
#include "engine/screen/RowList.h"
#include "engine/screen/Text.h"
#include "panels/UINoti.h"
#include "panels/UIView.h"
#include "save/store/GrowthPacks.h"
#include "services/store/PurchaseService.h"
#include "ui/shop/Checkout.h"

namespace {
// The head of a track that costs money.
class UIGrowthTrack : public RecordView<> {
public:
    GrowthPackType track = GrowthPackType::Premium5Dollars;
    OfferType offer = OfferType::GrowthPack_1;
    Object *btnUnlock = nullptr, *objBought = nullptr;
    Text* txtPrice = nullptr;
    FIELDS(track, offer, btnUnlock, objBought, txtPrice)
    ACTIONS(Unlock)

    void Unlock() { Checkout::StartPurchase(Base::Offer[offer].Product); }

private:
    void Redraw() override {
        bool isBought = Save::GrowthPack.IsUnlocked(track);
        btnUnlock->SetActive(!isBought);
        objBought->SetActive(isBought);
        txtPrice->SetText(PurchaseService::GetPrice(Base::Offer[offer].Product));
    }
};
COMPONENT(UIGrowthTrack)

class UIGrowthPack : public RecordView<UIBackableView> {
public:
    RowList* scrollView = nullptr;
    FIELDS_AFTER(UIBackableView, scrollView)

    void Show() override {
        UIBackableView::Show();
        scrollView->SetCount(Base::GrowthPack.size());
        scrollView->ScrollTo(FirstShown());
    }

private:
    void Redraw() override { scrollView->RefreshRows(); }

    // The last rung that was claimed on the best track that he has; the top once all are.
    static int FirstShown() {
        GrowthPackType followed = GrowthPackType::Free;
        for (GrowthPackType track : GetEnumValues<GrowthPackType>())
            if (Save::GrowthPack.IsUnlocked(track)) followed = track;
        int last = 0;
        for (auto& rung : Base::GrowthPack)
            if (Save::GrowthPack.IsClaimed(rung.Id, followed)) last = rung.Id;
        return last + 1 < Base::GrowthPack.size() ? last : 0;
    }
};
COMPONENT(UIGrowthPack, UIBackableView)

class UINotiGrowthPack : public UINoti {
    bool HasNoti() override { return Save::GrowthPack.HasReward(); }
};
COMPONENT(UINotiGrowthPack, UINoti)
}  // namespace
