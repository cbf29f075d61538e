#include "modes/tournament/duel/screens/UITournamentRedAlert.h"

#include "engine/screen/Box.h"
#include "engine/sound/Sound.h"
#include "framework/Events.h"

COMPONENT(UITournamentRedAlert, UIView)

void UITournamentRedAlert::OnWake() {
    UIView::OnWake();
    Listen(On::Surrender, &UITournamentRedAlert::Hide);
}

void UITournamentRedAlert::Show() {
    UIView::Show();
    GetComponent<AudioSource>()->PlayLooping("Tournament/tournament_redalert");
    flickering = Animate(*content, {.Seconds = .2f, .Times = 0, .BackAndForth = true},
                         [box = content->GetComponent<Box>()](float part) { box->Alpha = Lerp(1, .9f, part); });
}

void UITournamentRedAlert::Hide() {
    flickering.Stop();
    GetComponent<AudioSource>()->Stop();
    UIView::Hide();
}
