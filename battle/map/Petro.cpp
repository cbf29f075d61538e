#include "battle/attacks/Blasts.h"
#include "battle/fighters/Player.h"
#include "battle/map/Breakable.h"
#include "battle/map/HitAnimation.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"

// A barrel of fuel. Several hits or a charging enemy light its fuse. It then explodes after a short delay and damages
// enemies and heroes. The explosion of another barrel triggers it immediately.
class Petro : public Breakable {
public:
    const Template* objExplode = nullptr;
    Object* content = nullptr;
    Object* fuse = nullptr;  // visible while burning
    FIELDS(objExplode, content, fuse)

    void Hit(DamageData damage) override {
        if (damage.Agent == ObjectTag::Petro) return Explode();
        PlayHitAnimation(*content);
        if (--life <= 0) Break();
    }

protected:
    void OnEnable() override {
        life = Tuning().LifePetro;
        fuse->SetActive(false);
        Breakable::OnEnable();
    }
    void Break() override {
        if (!fuse->IsSelfActive()) Run(BurnFuse());
    }

private:
    Routine BurnFuse() {
        StopFollowing();
        fuse->SetActive(true);
        co_await Seconds(Tuning().DelayPetro);
        Explode();
    }

    // Explodes. The damage is based on the player's damage, regardless of who lit the barrel.
    void Explode() {
        const GameConfig& config = Tuning();
        Player* player = Player::S();
        if (!IsActive() || !player) return;
        Sound::Play("Explosion", Owner());
        SpawnBlast(*objExplode, Owner().WorldPosition(),
                   {.Agent = ObjectTag::Petro,
                    .Damage = {.Value = player->Dmg * config.PerDmgPetro2Enemy},
                    .ToHero = config.PerDmgPetro2Hero / config.PerDmgPetro2Enemy});
        Pool::Release(Owner());
    }

    int life = 0;  // remaining hits
};
COMPONENT(Petro, Breakable)
