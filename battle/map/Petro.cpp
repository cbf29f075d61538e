#include "battle/attacks/Blasts.h"
#include "battle/enemies/Warning.h"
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
        if (damage.Agent == ObjectTag::Petro) Explode();
        else TakeHit();
    }

protected:
    void OnEnable() override {
        remainingHits = Tuning().LifePetro;
        fuse->SetActive(false);
        Breakable::OnEnable();
    }
    void Break() override {
        const bool isFuseBurning = fuse->IsSelfActive();
        if (!isFuseBurning) Run(BurnFuse());
    }

private:
    void TakeHit() {
        PlayHitAnimation(*content);
        remainingHits--;
        if (remainingHits <= 0) Break();
    }

    Routine BurnFuse() {
        StopFollowingPlayer();
        fuse->SetActive(true);
        Warning::FillUp(*fuse, Tuning().DelayPetro);
        co_await Seconds(Tuning().DelayPetro);
        Explode();
    }

    void Explode() {
        const Player* player = GetPlayer();
        if (!IsActive() || !player) return;
        Sound::Play("Explosion", Owner());
        SpawnBlast(*objExplode, Owner().WorldPosition(), MakeExplosionStrike(*player));
        Pool::Release(Owner());
    }

    // Returns the strike of the explosion. Its damage depends on the player's damage, even if an enemy lit the barrel.
    static Strike MakeExplosionStrike(const Player& player) {
        const float enemyDamageFactor = Tuning().PerDmgPetro2Enemy;
        const float heroDamageFactor = Tuning().PerDmgPetro2Hero;
        return {.Agent = ObjectTag::Petro,
                .Damage = {.Value = player.Dmg * enemyDamageFactor},
                .ToHero = heroDamageFactor / enemyDamageFactor};
    }

    int remainingHits = 0;
};
COMPONENT(Petro, Breakable);
