// The growth pack. It has rewards for completed zones on a free track and two paid tracks.
#include "engine/screen/Button.h"
#include "engine/screen/RowList.h"
#include "engine/screen/Text.h"
#include "panels/UINoti.h"
#include "panels/UIView.h"
#include "save/store/GrowthPacks.h"
#include "services/store/PurchaseService.h"
#include "ui/shop/Checkout.h"

namespace {
// The header of a paid track.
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
        const bool isBought = Save::GrowthPack.IsTrackUnlocked(track);
        btnUnlock->SetActive(!isBought);
        objBought->SetActive(isBought);
        txtPrice->SetText(PurchaseService::FormatPrice(Base::Offer[offer].Product));
    }
};
COMPONENT(UIGrowthTrack);

class UIGrowthPack : public RecordView<UIBackableView> {
public:
    RowList* scrollView = nullptr;
    FIELDS_AFTER(UIBackableView, scrollView)

    void Show() override {
        UIBackableView::Show();
        scrollView->SetCount(Base::GrowthPack.size());
        scrollView->ScrollToEntry(GetFirstVisibleRow());
    }

private:
    void Redraw() override { scrollView->RefreshRows(); }

    // Returns the row at which the list opens. This is the last claimed reward on the most expensive track that the
    // player has bought. If the player has claimed none or all rewards of this track, the list opens at its first row.
    static int GetFirstVisibleRow() {
        const int firstRow = 0, lastRow = Base::GrowthPack.size() - 1;
        const int lastClaimedRow = FindLastClaimedRow(GetBestUnlockedTrack()).value_or(firstRow);
        return lastClaimedRow < lastRow ? lastClaimedRow : firstRow;
    }

    static GrowthPackType GetBestUnlockedTrack() {
        GrowthPackType bestTrack = GrowthPackType::Free;
        for (GrowthPackType track : GetEnumValues<GrowthPackType>())
            if (Save::GrowthPack.IsTrackUnlocked(track)) bestTrack = track;
        return bestTrack;
    }

    // The IDs of rows are their indexes.
    static std::optional<int> FindLastClaimedRow(GrowthPackType track) {
        std::optional<int> lastClaimedRow;
        for (const GrowthPackEntity& row : Base::GrowthPack)
            if (Save::GrowthPack.IsRewardClaimed(row.Id, track)) lastClaimedRow = row.Id;
        return lastClaimedRow;
    }
};
COMPONENT(UIGrowthPack, UIBackableView);

class UINotiGrowthPack : public UINoti {
    bool HasNoti() override { return Save::GrowthPack.HasClaimableReward(); }
};
COMPONENT(UINotiGrowthPack, UINoti);
}  // namespace
