#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/attacks/Bullet.h"
#include "battle/fighters/Hero.h"
#include "battle/weapons/settings/StickWukongSettings.h"
#include "engine/base/FieldsOf.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "framework/Draws.h"

namespace {
// Ability of the whirling staff, a main weapon. Strikes with a long staff in the direction that the hero faces. The
// first blow and every few blows after it are special: only they have the effects of the branches.
class StickWukongAbility : public RepeatingAbility {
public:
    FIELDS_OF(settings)

private:
    enum Branch { BigBlow, Fiery, Icy };  // improvements that the player can choose
    struct BlowKind {
        bool IsLarge, IsUltimate;
    };

    Routine Activate(Evolutions evolutions) override {
        const bool isSpecial = IsEveryNth(blowCount, settings.BlowsPerSpecialBlow());
        blowCount++;
        const BlowKind kind{.IsLarge = isSpecial && evolutions[BigBlow], .IsUltimate = evolutions[Ultimate]};
        const float angle = hero->GetWeaponAngle();
        StrikeWithStaff(angle, kind);
        if (isSpecial && evolutions[Fiery]) SpawnFire(angle, kind);
        if (isSpecial && evolutions[Icy]) ThrowIce(angle, evolutions);
        co_return;
    }

    void StrikeWithStaff(float angle, BlowKind kind) const {
        const Template& blow = settings.Blow(kind.IsLarge, kind.IsUltimate);
        Overlap& staff = SpawnBlast(blow, GetProjectileOrigin(), MakeStrike(GetFullDamage()), GetSize());
        ExtendInDirection(staff, angle);
        Sound::Play("staff", Owner());
    }

    // Leaves a strip of fire. Unlike other flames, this fire can deal critical hits. The hero's duration bonus does not
    // apply to the fire of the ultimate.
    void SpawnFire(float angle, BlowKind kind) const {
        constexpr float largeFireSize = 2;
        const Strike strike = MakeStrike(GetFullDamage() * settings.FireDamageFactor());
        Overlap& fire = SpawnRepeatingBlast(
            settings.Fire(kind.IsUltimate), GetProjectileOrigin(), strike,
            {.Size = GetSize(kind.IsLarge ? largeFireSize : 1), .Interval = settings.FireInterval()});
        ExtendInDirection(fire, angle);
        const float duration = settings.FireDuration();
        Pool::ReleaseAfter(fire.Owner(), kind.IsUltimate ? duration : GetDuration(duration));
    }

    // Rotates a rectangular attack. Also moves the rectangle forwards by half its length, so that the attack starts at
    // the hero instead of being centered on the hero.
    static void ExtendInDirection(Overlap& attack, float angle) {
        Object& object = attack.Owner();
        const float halfLength = attack.Size.X / 2 * object.Scale.X;
        object.Rotation = angle;
        object.SetWorldPosition(object.WorldPosition() + Direction::FromDegrees(angle) * halfLength);
    }

    void ThrowIce(float aimAngle, const Evolutions& evolutions) const {
        if (evolutions[Ultimate]) ThrowIceInAllDirections(settings.UltimateIceShotCount());
        else ThrowIceFan(aimAngle, /*shotsOnEachSide=*/evolutions[BigBlow] ? 2 : 1);
    }

    void ThrowIceInAllDirections(int shotCount) const {
        constexpr float fullCircle = 360;  // degrees
        const float randomAngle = MathExtension::Random(0.f, fullCircle);
        ThrowIceShots(randomAngle, fullCircle / float(shotCount), shotCount);
    }

    // Divides the fan into equal sectors, and throws a shot through the middle of each sector.
    void ThrowIceFan(float aimAngle, int shotsOnEachSide) const {
        constexpr float fanAngle = 90;  // degrees
        const int shotCount = 1 + 2 * shotsOnEachSide;
        const float sectorAngle = fanAngle / float(shotCount);
        ThrowIceShots(aimAngle - sectorAngle * float(shotsOnEachSide), sectorAngle, shotCount);
    }

    void ThrowIceShots(float firstAngle, float angleStep, int shotCount) const {
        const Strike strike{.Agent = ObjectTag::Hero, .Source = hero, .Freeze = settings.FreezeDuration()};
        for (int i = 0; i < shotCount; i++) {
            Bullet& shot = Bullet::Spawn(settings.IceShot(), GetProjectileOrigin(), strike, Bullet::UnlimitedHits);
            shot.Fly(firstAngle + angleStep * float(i), settings.IceShotSpeed());
            Pool::ReleaseAfter(shot.Owner(), GetDuration(settings.IceShotDuration()));
        }
    }

    StickWukongSettings settings;
    int blowCount = 0;
};
COMPONENT(StickWukongAbility);
}  // namespace
