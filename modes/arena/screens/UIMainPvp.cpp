#include "battle/fighters/Player.h"
#include "engine/world/Pool.h"
#include "modes/arena/Contender.h"
#include "ui/battle/hud/UIAbilityHud.h"

namespace {
// The player's level in the arena. For each one that he reaches for the first time, the bar gives way to the roulette.
class UIMainPvp : public Component {
public:
    Object* heroHud = nullptr;
    UIAbilityHud* abilityHud = nullptr;
    FIELDS(heroHud, abilityHud)

private:
    void OnWake() override {
        Listen(On::RunGame, &UIMainPvp::OnRunGame);
        Listen(On::LevelUpComplete, &UIMainPvp::LevelUpComplete);
    }

    void OnRunGame() { Player::S()->Get<Contender>()->LevelledUp.Then(*this, &UIMainPvp::LevelUp); }

    void LevelUp() {
        Player& player = *Player::S();
        Pool::Spawn(*player.txtLevelUp, *player.posEffText);
        Pool::Spawn(*player.effHp, *player.content);
        highest = std::max(highest, player.Level);
        if (!abilityHud->Owner().IsOn()) RollIfDue();
    }

    void LevelUpComplete() {
        ShowRoulette(false);
        RollIfDue();
    }

    void RollIfDue() {
        if (rolled == highest) return;
        rolled++;
        ShowRoulette(true);
        abilityHud->LevelUp();
    }

    void ShowRoulette(bool on) {
        heroHud->SetActive(!on);
        abilityHud->Owner().SetActive(on);
    }

    int highest = 0, rolled = 0;  // levels
};
COMPONENT(UIMainPvp)
}  // namespace
