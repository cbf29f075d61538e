#include "battle/abilities/AbstractAbility.h"
#include "battle/abilities/kinds/settings/LightningSettings.h"
#include "battle/attacks/AttackAppearance.h"
#include "battle/attacks/Blasts.h"
#include "battle/fight/StrikingAttack.h"
#include "battle/fighters/Hero.h"
#include "engine/base/FieldsOf.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"

namespace {
// Lightning that strikes nearby enemies in turn.
class AbilityLightning : public RepeatingAbility {
public:
    FIELDS_OF(settings)

private:
    // Improvements that the player can choose. `Sooner` only shortens the cooldown, which is in the ability's table.
    enum Branch { Stunning, Sooner, Bursting };

    // Strikes the enemies in turn until all bolts are used, with a short pause after each bolt.
    //
    // The ultimate has a few more bolts. Before its first pause, it strikes each enemy once, and then two more times.
    // So it is also strong against a single enemy.
    Routine Activate(Evolutions evolutions) override {
        const std::vector<Ref<Collider>> targets = FindTargetsInRandomOrder(settings.Range());
        if (targets.empty()) co_return;
        const int boltCount = Attributes.Number + (evolutions[Ultimate] ? settings.AdditionalUltimateBolts() : 0);
        const int boltsWithoutPause = evolutions[Ultimate] ? int(targets.size()) + 1 : 0;
        for (int bolt = 0; bolt < boltCount; bolt++) {
            const size_t targetIndex = size_t(bolt) % targets.size();
            if (targetIndex == 0) Sound::Play("lightning", Owner());  // once for each pass through the enemies
            if (Collider* target = targets[targetIndex]) StrikeTarget(*target, evolutions);
            if (bolt >= boltsWithoutPause) co_await Seconds(settings.BoltInterval());
        }
    }

    // A bursting bolt is also a blast. The blast hits everything around the target, and the target a second time, so
    // both hits have half of the damage.
    void StrikeTarget(Collider& target, const Evolutions& evolutions) const {
        const Point position = target.Owner().WorldPosition();
        const Template& boltTemplate = GetBoltTemplate(evolutions);
        Strike strike = CreateStrike(target, evolutions);
        if (evolutions[Bursting]) strike.Damage.Value /= 2;
        const Object& bolt = evolutions[Bursting] ? SpawnBlast(boltTemplate, position, strike).Owner()
                                                  : ShowBolt(boltTemplate, position, strike);
        const StrikingAttackScope attack(bolt);  // enemies that this strike kills burst in the color of the bolt
        strike.ApplyTo(target, position);
    }

    static Object& ShowBolt(const Template& boltTemplate, Point position, const Strike& strike) {
        Object& bolt = Pool::Spawn(boltTemplate, World::GetScene());
        bolt.SetWorldPosition(position);
        UpdateAttackAppearance(bolt, strike);
        return bolt;
    }

    const Template& GetBoltTemplate(const Evolutions& evolutions) const {
        if (evolutions[Ultimate]) return settings.UltimateBolt();
        return evolutions[Bursting] ? settings.BurstingBolt() : settings.NormalBolt();
    }

    Strike CreateStrike(const Collider& target, const Evolutions& evolutions) const {
        const float targetFactor =
            SelectDamageFactor(target, settings.EliteAndBossDamageFactor(), settings.HeroDamageFactor());
        Strike strike = MakeNonCriticalStrike(GetFullDamage() * targetFactor);
        strike.Stun = evolutions[Stunning] ? settings.StunDuration() : 0;
        return strike;
    }

    LightningSettings settings;
};
using AbilityLighting = AbilityLightning;  // template files use this spelling
COMPONENT(AbilityLighting);
}  // namespace
