#include "modes/tournament/duel/screens/UIItemInfoPersontHub.h"

COMPONENT(UIItemInfoPersontHub);

namespace {
// The icon for the result of one round.
class UIItemHubRound : public Component {
public:
    Object *tickWinGO = nullptr, *tickLoseGO = nullptr;
    FIELDS(tickWinGO, tickLoseGO)

    // Shows the icon for a win or a loss, or no icon for `None`.
    void SetActive(TournamentRoundResult result) {
        tickWinGO->SetActive(result == TournamentRoundResult::Win);
        tickLoseGO->SetActive(result == TournamentRoundResult::Lose);
    }
};
COMPONENT(UIItemHubRound);
}  // namespace

void UIItemInfoPersontHub::SetInfor(const TournamentUserData& participant, Hero& participantHero) {
    hero = participantHero;
    nameInfoText->SetText(participant.Name);
    iconHero->SetPicture("AvatarSkin/" + std::to_string(participant.Skin));
    UpdateHUD(participant);
}

void UIItemInfoPersontHub::UpdateHUD(const TournamentUserData& participant) {
    const std::vector<UIItemHubRound*> roundIcons = Owner().FindComponentsInChildren<UIItemHubRound>();
    for (size_t round = 0; round < roundIcons.size(); round++)
        roundIcons[round]->SetActive(participant.battleResults.at(round));
}

void UIItemInfoPersontHub::Update() {
    if (!hero) return;
    const float healthFraction = hero->Hp / hero->MaxHp;
    if (pgHealth->Value() != healthFraction) pgHealth->SetValue(hero->Hp, hero->MaxHp);
}
