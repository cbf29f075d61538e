// The panel of a pass whose steps require kills, and the pop-up that sells the premium rewards of this pass.
#include "engine/base/Format.h"
#include "framework/Events.h"
#include "panels/SceneRoot.h"
#include "panels/UISceneLoader.h"
#include "panels/UIView.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/UIRewardItem.h"
#include "save/Loot.h"
#include "services/store/PurchaseService.h"
#include "ui/events/passes/KillPassSpec.h"
#include "ui/events/pattern/EventPart.h"
#include "ui/events/pattern/PassLadder.h"
#include "ui/shop/Checkout.h"

namespace {
// The panel of the battle pass or the hero pass. Closes when the event period of the pass ends, even if the next period
// starts immediately.
class KillPassPanel : public UIBackableView {
public:
    Text* txtTime = nullptr;
    FIELDS_AFTER(UIBackableView, txtTime)

    const KillPassSpec& Spec() const { return *spec; }

    void Show() override {
        if (IsActive()) return;
        spec.emplace(KillPassSpec::Create(GetComponent<InEvent>()->Event));
        UIBackableView::Show();
        RunWhileOpen(CountDown());
    }

protected:
    void OnWake() override { Listen(On::EventPeriodEnded, &KillPassPanel::OnEventPeriodEnded); }

private:
    Routine CountDown() {
        while (spec->Window.IsActive()) {
            txtTime->SetText(spec->Window.FormatCountdown("Ends in", "green"));
            co_await Seconds(1);
        }
        CloseAfterEnd();
    }
    void OnEventPeriodEnded(GameEvent event) {
        if (IsActive() && event == spec->Event) CloseAfterEnd();
    }
    void CloseAfterEnd() {
        ShowNotice("End_Event");
        Hide();
    }

    std::optional<KillPassSpec> spec;
};
COMPONENT(KillPassPanel, UIBackableView);

// The steps of the pass, with their rewards.
class KillPassLadder : public RecordView<PassLadder> {
public:
    // Called when the player taps the button that sells the premium rewards.
    void Active() override { OpenPanel(GetTrack().OfferPanel); }

private:
    void Redraw() override { ShowPass(Owner().FindComponentInParents<KillPassPanel>()->Spec().Track); }
};
COMPONENT(KillPassLadder, PassLadder);

// The pop-up that sells the premium rewards. Like the panel of the pass, it shows a countdown and closes when the pass
// ends.
class KillPassOffer : public RecordView<KillPassPanel> {
public:
    Text *hint = nullptr, *txtXValueActive = nullptr, *txtPrice = nullptr;
    Object* lootContent = nullptr;
    FIELDS_AFTER(KillPassPanel, hint, txtXValueActive, txtPrice, lootContent)
    ACTIONS(OnClick)

    void Show() override {
        RecordView::Show();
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
