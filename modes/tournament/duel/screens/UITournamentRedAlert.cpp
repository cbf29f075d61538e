#include "modes/tournament/duel/screens/UITournamentRedAlert.h"

#include "engine/screen/Box.h"
#include "engine/sound/Sound.h"
#include "framework/Events.h"

COMPONENT(UITournamentRedAlert, UIView);

void UITournamentRedAlert::OnWake() {
    UIView::OnWake();
    Listen(On::Surrender, &UITournamentRedAlert::Hide);
}

void UITournamentRedAlert::Show() {
    UIView::Show();
    GetComponent<AudioSource>()->PlayLooping("Tournament/tournament_redalert");
    constexpr float maxOpacity = 1, minOpacity = .9f;
    auto updateOpacity = [box = content->GetComponent<Box>()](float progress) {
        box->Alpha = Lerp(maxOpacity, minOpacity, progress);
    };
    flickering = Animate(*content, {.Seconds = .2f, .Times = Motion::Endless, .BackAndForth = true}, updateOpacity);
}

void UITournamentRedAlert::Hide() {
    flickering.Stop();
    GetComponent<AudioSource>()->Stop();
    UIView::Hide();
}
