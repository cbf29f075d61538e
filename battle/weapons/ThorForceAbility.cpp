#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/fight/Directions.h"
#include "battle/fighters/Hero.h"
#include "battle/weapons/settings/ThorForceSettings.h"
#include "engine/base/FieldsOf.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "framework/Draws.h"

namespace {
// Ability of the thunder hammer, a main weapon. Drops a hammer on an enemy. For a while, the hammer damages everything
// nearby. The ultimate drops a large hammer with small hammers around it.
class ThorForceAbility : public RepeatingAbility {
public:
    FIELDS_OF(settings)

private:
    enum Branch { Longer, Twin, Stunning };  // improvements that the player can choose

    // The twin hammer also falls if there is no enemy in range.
    Routine Activate(Evolutions evolutions) override {
        const std::vector<Ref<Collider>> targets = FindTargetsInRadius(settings.Range());
        if (!targets.empty()) DropHammers(targets.front()->Owner().WorldPosition(), evolutions);
        if (evolutions[Twin]) DropHammers(ChooseTwinPosition(targets), evolutions);
        co_return;
    }

    // The second hammer only aims in a crowd of at least three enemies. Otherwise, it falls at a random position.
    Point ChooseTwinPosition(const std::vector<Ref<Collider>>& targets) const {
        constexpr size_t minCrowdSize = 3;
        const bool isCrowd = targets.size() >= minCrowdSize;
        if (!isCrowd) return GetRandomPosition();
        const Ref<Collider>& secondTarget = targets[1];  // the first hammer falls onto the first target
        return secondTarget->Owner().WorldPosition();
    }

    Point GetRandomPosition() const {
        const Direction direction = GetRandomDirection();
        const float distance = MathExtension::Random(0.f, settings.MaxRandomDistance());
        return GetProjectileOrigin() + direction * distance;
    }

    void DropHammers(Point position, const Evolutions& evolutions) const {
        if (!evolutions[Ultimate]) {
            DropHammer(position, /*size=*/1, evolutions);
            return;
        }
        DropHammer(position, settings.LargeHammerSize(), evolutions);
        for (int i = 0; i < settings.SmallHammerCount(); i++) {
            const Direction direction = GetEvenlySpacedDirection(i, settings.SmallHammerCount());
            DropHammer(position + direction * settings.SmallHammerDistance(), settings.SmallHammerSize(), evolutions);
        }
    }

    void DropHammer(Point position, float size, const Evolutions& evolutions) const {
        constexpr float volume = .4f;
        Strike strike = MakeStrike(GetFullDamage() * settings.DamageFactor());
        strike.Stun = evolutions[Stunning] ? settings.StunDuration() : 0;
        Overlap& hammer = SpawnRepeatingBlast(settings.Hammer(), position, strike,
                                              {.Size = size, .Interval = settings.StrikeInterval()});
        Pool::ReleaseAfter(hammer.Owner(), GetLifetime(hammer, evolutions));
        Sound::Play("explosion", Owner(), volume);
    }

    // Returns the time in seconds after which the hammer disappears.
    float GetLifetime(const Overlap& hammer, const Evolutions& evolutions) const {
        constexpr float normalDuration = 1;          // seconds
        constexpr float marginBeforeNextHit = .05f;  // seconds; avoids an additional hit at the end
        const float duration = GetDuration(evolutions[Longer] ? settings.LongDuration() : normalDuration);
        return hammer.Delay + duration - marginBeforeNextHit;
    }

    ThorForceSettings settings;
};
COMPONENT(ThorForceAbility);
}  // namespace
