#include "modes/tournament/duel/screens/UIItemInfoPersontHub.h"

#include "modes/tournament/duel/screens/UIItemHubRound.h"

COMPONENT(UIItemInfoPersontHub)

void UIItemInfoPersontHub::SetInfor(const TournamentUserData& side, Hero& who) {
    hero = who;
    nameInfoText->Set(side.Name);
    iconHero->Set("AvatarSkin/" + std::to_string(side.Skin));
    UpdateHUD(side);
}

void UIItemInfoPersontHub::UpdateHUD(const TournamentUserData& side) {
    size_t round = 0;
    for (auto* mark : Owner().AllBelow<UIItemHubRound>()) mark->SetActive(side.battleResults.at(round++));
}

void UIItemInfoPersontHub::Update() {
    if (hero && pgHealth->Value() != hero->Hp / hero->MaxHp) pgHealth->Set(hero->Hp, hero->MaxHp);
}
