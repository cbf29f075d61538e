#include "engine/base/Format.h"
#include "framework/Events.h"
#include "panels/RecordView.h"
#include "panels/rewards/UIRewardItem.h"
#include "save/Loot.h"
#include "services/store/PurchaseService.h"
#include "ui/events/passes/KillPassPanel.h"
#include "ui/events/pattern/EventPart.h"
#include "ui/shop/Checkout.h"

namespace {
// The pop-up that sells the premium rewards of a pass. Like the panel of the pass, it shows a countdown and closes when
// the pass ends.
class KillPassOffer : public RecordView<KillPassPanel> {
public:
    Text *hint = nullptr, *txtXValueActive = nullptr, *txtPrice = nullptr;
    Object* lootContent = nullptr;
    FIELDS_AFTER(KillPassPanel, hint, txtXValueActive, txtPrice, lootContent)
    ACTIONS(OnClick)

    void Show() override {
        KillPassPanel::Show();
        Redraw();
        txtPrice->SetText(PurchaseService::FormatPrice(Spec().Track.Product));
        txtXValueActive->SetText(Format("{0}%", Spec().ValueFactor * 100));
        UIRewardItem::ReplaceIcons(Utils::ReplaceDuplicatesWithResources(Spec().Reward), *lootContent);
    }
    void OnClick() { Checkout::StartPurchase(Spec().Track.Product); }

private:
    void OnWake() override {
        RecordView::OnWake();
        Listen(On::PurchaseRewarded, &KillPassOffer::OnPurchaseRewarded);
    }
    // The battle pass includes the premium rewards of the hero pass. If both are for sale, the hint says so, because
    // the player should not pay for both.
    void Redraw() override {
        const bool isHeroPass = GetComponent<InEvent>()->Event == GameEvent::HeroPass;
        const char* termForBothPasses = isHeroPass ? "BattlePass/Offer_Part" : "BattlePass/Offer_Both";
        const bool isOtherPassForSale = IsForSale(isHeroPass ? GameEvent::BattlePass : GameEvent::HeroPass);
        hint->SetTerm(isOtherPassForSale ? termForBothPasses : "BattlePass/Offer");
    }
    static bool IsForSale(GameEvent passEvent) {
        const KillPassSpec pass = KillPassSpec::Create(passEvent);
        return pass.Window.IsActive() && !pass.Track.HasBoughtPremium();
    }
    void OnPurchaseRewarded(const std::string& product) {
        if (IsActive() && product == Spec().Track.Product) Hide();
    }
};
COMPONENT(KillPassOffer, KillPassPanel);
}  // namespace
