#include "battle/fighters/Player.h"
#include "engine/world/Pool.h"
#include "modes/arena/Contender.h"
#include "ui/battle/hud/UIAbilityHud.h"

namespace {
// Shows the player's level in the arena, or the ability roulette while it is spinning.
class UIMainPvp : public Component {
public:
    Object* heroHud = nullptr;
    UIAbilityHud* abilityHud = nullptr;
    FIELDS(heroHud, abilityHud)

private:
    void OnWake() override { Listen(On::RunGame, &UIMainPvp::OnRunGame); }
    void LateUpdate() override { heroHud->SetActive(!abilityHud->Owner().IsSelfActive()); }
    void OnRunGame() { GetPlayer()->GetComponent<Contender>()->OnLevelUp.Connect(*this, &UIMainPvp::ShowLevelUp); }

    void ShowLevelUp() {
        Player& player = *GetPlayer();
        Pool::Spawn(*player.txtLevelUp, *player.posEffText);
        Pool::Spawn(*player.effHp, *player.content);
    }
};
COMPONENT(UIMainPvp);
}  // namespace
