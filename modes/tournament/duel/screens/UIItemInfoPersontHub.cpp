#include "modes/tournament/duel/screens/UIItemInfoPersontHub.h"

COMPONENT(UIItemInfoPersontHub)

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
COMPONENT(UIItemHubRound)
}  // namespace

void UIItemInfoPersontHub::SetInfor(const TournamentUserData& participant, Hero& newHero) {
    hero = newHero;
    nameInfoText->SetText(participant.Name);
    iconHero->SetPicture("AvatarSkin/" + std::to_string(participant.Skin));
    UpdateHUD(participant);
}

void UIItemInfoPersontHub::UpdateHUD(const TournamentUserData& participant) {
    size_t round = 0;
    for (auto* mark : Owner().FindComponentsInChildren<UIItemHubRound>())
        mark->SetActive(participant.battleResults.at(round++));
}

void UIItemInfoPersontHub::Update() {
    if (hero && pgHealth->Value() != hero->Hp / hero->MaxHp) pgHealth->SetValue(hero->Hp, hero->MaxHp);
}
