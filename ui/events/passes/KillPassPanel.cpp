#include "ui/events/passes/KillPassPanel.h"

#include "framework/Texts.h"
#include "panels/RecordView.h"
#include "panels/UISceneLoader.h"
#include "panels/dialogs/ShowToast.h"
#include "ui/events/pattern/EventPart.h"
#include "ui/events/pattern/PassLadder.h"

COMPONENT(KillPassPanel, UIBackableView);

void KillPassPanel::OnWake() { Listen(On::EventPeriodEnded, &KillPassPanel::OnEventPeriodEnded); }

void KillPassPanel::Show() {
    if (IsActive()) return;
    spec.emplace(KillPassSpec::Create(GetComponent<InEvent>()->Event));
    UIBackableView::Show();
    RunWhileOpen(CountDown());
}

Routine KillPassPanel::CountDown() {
    for (; spec->Window.IsActive(); co_await Seconds(1))
        txtTime->SetText(spec->Window.FormatCountdown("Ends in", TextMeshUtility::CountdownColor));
    CloseAfterEnd();
}

void KillPassPanel::OnEventPeriodEnded(GameEvent event) {
    if (IsActive() && event == spec->Event) CloseAfterEnd();
}

void KillPassPanel::CloseAfterEnd() {
    ShowNotice("End_Event");
    Hide();
}

namespace {
// The steps of the pass inside the panel, with their rewards.
class KillPassLadder : public RecordView<PassLadder> {
    void OpenPremiumSale() override { OpenPanel(GetTrack().OfferPanel); }
    void Redraw() override {
        const RewardTrack& track = Owner().FindComponentInParents<KillPassPanel>()->Spec().Track;
        track.SaveProgress();
        ShowPass(track);
    }
};
COMPONENT(KillPassLadder, PassLadder);
}  // namespace
