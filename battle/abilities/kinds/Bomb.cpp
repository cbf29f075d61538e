/*
 * Drops a bomb whenever the hero has moved far enough from the point where the current activation
 * began. The activation waits for that distance, then builds the strike, chooses the template and
 * lights the fuse. With the ultimate, the bomb reports its explosion back to the ability, which
 * sends out splinters from that place.
 */
#include "battle/abilities/AbstractAbility.h"
#include "battle/abilities/kinds/settings/BombSettings.h"
#include "battle/attacks/Bullet.h"
#include "battle/attacks/Charge.h"
#include "battle/fight/Directions.h"
#include "battle/fighters/Hero.h"
#include "engine/base/FieldsOf.h"
#include "engine/world/Pool.h"

namespace {
// Drops bombs while the hero walks. The bombs of the ultimate scatter splinters.
class AbilityBomb : public RepeatingAbility {
public:
    FIELDS_OF(settings)

private:
    enum Branch { Icy, Larger, Burning };  // improvements that the player can choose

    // Waits until the hero has walked far enough. Reads the evolutions again after that, because they may have changed.
    Routine Activate(Evolutions) override {
        const Point startPosition = hero->Position();
        // Measures the straight line from the start, not the path: a hero who walks in a small
        // circle drops nothing.
        co_await Until([this, startPosition] {
            return IsUsable() && Distance(hero->Position(), startPosition) >= GetBombSpacing();
        });
        DropBomb(GetUnlockedEvolutions());
    }

    // Returns 0, because the distance between two bombs replaces the cooldown.
    float GetActivationInterval(const Evolutions&) const override { return 0; }

    float GetBombSpacing() const {
        // The evolutions are read at each check, so `Larger` changes the spacing even during a
        // walk. A distance of 3 and a factor of 1.5 give 4.5.
        return Attributes.Distance * (GetUnlockedEvolutions()[Larger] ? settings.LargeBombSpacingFactor() : 1);
    }

    void DropBomb(const Evolutions& evolutions) {
        const float size = evolutions[Larger] ? settings.LargeBombSize() : 1;
        const Strike strike = CreateBombStrike(evolutions);
        Charge& bomb = Charge::Spawn(GetBombTemplate(evolutions), hero->Position(), strike, size);
        // Connected before the fuse is lit, so that the explosion cannot come before the listener.
        if (evolutions[Ultimate]) bomb.OnExploded.Connect(*this, &AbilityBomb::ScatterSplinters);
        bomb.StartFuse(GetDuration(settings.FuseTime()));
    }

    const Template& GetBombTemplate(const Evolutions& evolutions) const {
        // The ultimate decides the look even if `Icy` is unlocked; the strike still freezes in
        // that case.
        if (evolutions[Ultimate]) return settings.UltimateBomb();
        return evolutions[Icy] ? settings.IcyBomb() : settings.NormalBomb();
    }

    Strike CreateBombStrike(const Evolutions& evolutions) const {
        const float damageFactor = evolutions[Icy] ? settings.IcyDamageFactor() : 1;
        Strike strike = MakeNonCriticalStrike(GetDamageWithoutBoosts() * damageFactor);
        strike.Freeze = evolutions[Icy] ? settings.FreezeDuration() : 0;
        strike.Burn = evolutions[Burning] ? NormalBurn : NoBurn;
        return strike;
    }

    void ScatterSplinters(const Point& explosionPosition) {
        for (int i = 0; i < settings.SplinterCount(); i++) {
            // The directions share the full circle: 8 splinters are 45 degrees apart.
            const Direction direction = GetEvenlySpacedDirection(i, settings.SplinterCount());
            const Point start = explosionPosition + direction * settings.SplinterStartDistance();
            // Based on the hero's damage at the time of the explosion, not on that of the bomb.
            const Strike strike = MakeStrike(hero->Dmg * settings.SplinterDamageFactor());
            // A splinter is not used up by its hits, so the release below limits its flight.
            Bullet& splinter = Bullet::Spawn(settings.Splinter(), start, strike, Bullet::UnlimitedHits);
            splinter.Fly(direction.AngleDegrees(), settings.SplinterSpeed());
            Pool::ReleaseAfter(splinter.Owner(), settings.SplinterDuration());
        }
    }

    BombSettings settings;
};
COMPONENT(AbilityBomb);
}  // namespace
