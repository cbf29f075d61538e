#include "battle/enemies/EnemyDieData.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"
#include "framework/Events.h"

namespace {
// Plays an effect and a sound when a boss is killed.
class BossFall : public Component {
public:
    const Template* fallPrb = nullptr;
    FIELDS(fallPrb)

private:
    void OnWake() override { Listen(On::DieEnemy, &BossFall::OnDieEnemy); }

    void OnDieEnemy(const EnemyDieData& death) {
        const bool isKilledBoss = death.Rarity == MonsterRarity::Boss && death.WasKilled;
        if (!isKilledBoss) return;
        Pool::Spawn(*fallPrb, World::GetScene()).SetWorldPosition(death.Position);
        Sound::Play("Boss Die");
    }
};
COMPONENT(BossFall);
}  // namespace
