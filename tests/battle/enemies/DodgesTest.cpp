#include "battle/enemies/WarningStrip.h"
#include "engine/screen/Image.h"
#include "tests/battle/enemies/Sparring.h"

namespace {
// Ways to avoid a skill. The player sees its start, reacts after a moment, and then walks.
enum class Dodge {
    Aside,        // across the direction of the attack
    Away,         // away from the boss
    Behind,       // in the direction in which the attack rotates
    Between,      // between two shots of a fan
    OffMarkers,   // away from marked areas
    OutOfStrip,   // out of the warning strip
    OutOfTheWay,  // out of the way of a rolling object
};

struct SkillToAvoid {
    std::string Name;
    int Boss = 0;
    std::string Animation;  // animation at the start of the skill
    Dodge Method = Dodge::Aside;
    float GameConfig::*DamageFactor = nullptr;  // damage factor of the skill; nullptr = 1
    float StartDistance = 5;                    // distance between the hero and the boss at the start
    std::string ObjectsToAvoid;                 // template of the objects to avoid
    bool NeedsHalfHealth = false;               // only used at half health
    bool StopsHero = false;                     // stops the hero instead of causing damage
};

using G = GameConfig;
const std::string landing = "Enemy/AlertPosition";
// clang-format off
const SkillToAvoid skillsToAvoid[] = {
    {"BigQuake", 20, "Skill1", Dodge::Aside, &G::PerDmgSkill1EnemyBigBoss, 2.5},
    {"BigLeap", 20, "Skill3_Start", Dodge::OffMarkers, &G::PerDmgSkill3EnemyBigBoss, 5, landing, true},
    {"UfoLight", 21, "Skill1", Dodge::Away, &G::PerDmgSkill1EnemyUFO},
    {"UfoRay", 21, "Skill2", Dodge::Away, &G::PerDmgSkill2EnemyUFO},
    {"UfoStars", 21, "Skill3", Dodge::Aside, nullptr, 5, "", true},
    {"PirateKegs", 22, "Skill1", Dodge::OffMarkers, &G::PerDmgSkill1EnemyPirateBoss, 5, "Pirate/Keg"},
    {"PirateCannon", 22, "Skill2", Dodge::OffMarkers, &G::PerDmgSkill2EnemyPirateBoss, 5, "Pirate/Ball"},
    {"PirateWhirlpools", 22, "Skill3", Dodge::OffMarkers, &G::PerDmgSkill3EnemyPirateBoss, 5, "Pirate/Whirlpool"},
    {"BullCharge", 23, "Anticipation", Dodge::OutOfStrip, &G::PerDmgSkill1EnemyBullBoss},
    {"BullStamp", 23, "Skill2", Dodge::Away, &G::PerDmgSkill2EnemyBullBoss, 0},
    {"BullFire", 23, "Transform", Dodge::OffMarkers, &G::PerDmgSkill3EnemyBullBoss, 5, "Enemy/Scorch", true},
    {"SelenaRing", 24, "Start_Skill1", Dodge::Away, &G::DmgRotateBossSelena},
    {"SelenaFlyingLights", 24, "Start_Skill1", Dodge::Aside, &G::DmgFlyBossSelena},
    {"SelenaMirror", 24, "Teleport_Skill2", Dodge::OutOfStrip, &G::PerDmgSkill2SelenaBoss},
    {"ReflectionRing", 19, "Start_Skill1", Dodge::Away, &G::DmgRotateEnemySelena},
    {"SuperLeap", 25, "Skill1_Start", Dodge::OffMarkers, &G::PerDmgSkill1EnemySuperBoss, 5, landing},
    {"SuperBreath", 25, "Skill2", Dodge::Behind, &G::PerDmgSkill2EnemySuperBoss, 1.5},
    {"SuperCharge", 25, "Skill3_Loop", Dodge::OutOfStrip, &G::PerDmgSkill3EnemySuperBoss},
    {"WerewolfWaves", 26, "Skill2", Dodge::Aside, &G::PerDmgSkill2EnemyWerewolfBoss, 4},
    {"WerewolfCharge", 26, "Skill3_Start_Loop", Dodge::OutOfStrip, &G::PerDmgSkill3WerewolfBoss},
    {"SpiderWebs", 27, "Skill1", Dodge::Aside, nullptr, 5, "", false, true},
    {"ReaperScythe", 32, "Skill1", Dodge::Aside, &G::EnemyGrimReaper_CastSkill1DmgMul},
    {"ReaperAmbush", 32, "Skill2_Teleport", Dodge::OffMarkers, &G::EnemyGrimReaper_CastSkill2DmgMul, 5, landing},
    {"ReaperRing", 32, "Skill3", Dodge::OffMarkers, &G::EnemyGrimReaper_ScytheDmgMul, 5, "Reaper/Planted"},
    {"SantaCharge", 44, "Anticipation", Dodge::OutOfStrip, &G::EnemySantaBoss_DamageDashSkill1},
    {"SantaFan", 44, "Skill3", Dodge::Between, &G::EnemySantaBoss_DamageBulletAttackBase, 8, "Frost/Snowball"},
    {"DraculaBats", 46, "Skill1", Dodge::Aside, &G::EnemyDraculaBoss_Skill1_BatDmgMul},
    {"DraculaDrops", 46, "Skill2", Dodge::OffMarkers, &G::EnemyDraculaBoss_Skill2_BallDmgExplosionMul, 5, "Murmur/Drop"},
    {"DraculaSwoop", 46, "Skill3_Start_Loop", Dodge::OutOfStrip, &G::EnemyDraculaBoss_Skill3_DmgMul},
    {"CommanderFan", 47, "Skill1", Dodge::Between, &G::EnemyCommanderBoss_Base_DmgBulletPerRay, 6, "Brass/Shot"},
    {"CommanderRaid", 47, "Skill2", Dodge::OffMarkers, &G::EnemyCommanderBoss_Skill2_DmgPerBomb, 5, "Brass/Bomb"},
    {"YetiLeaps", 51, "Skill1_Start", Dodge::OffMarkers, &G::EnemyYetiBoss_Skill1_DmgExplodeJumpMul, 5, landing},
    {"YetiBall", 51, "Skill2", Dodge::OutOfTheWay, &G::EnemyYetiBoss_Skill2_DmgBallMul, 3, "Snow/Ball"},
    {"YetiSpikes", 51, "Skill3_Start", Dodge::OffMarkers, &G::EnemyYetiBoss_Skill3_DmgExplodeMul, 5, "Snow/Spikes"},
    {"IronRockets", 52, "Skill1", Dodge::OffMarkers, &G::EnemyIronBoss_Skill_DmgExplodeRocket, 5, "Unit/Mark"},
    {"IronBeams", 52, "Warning", Dodge::Away, &G::EnemyIronBoss_Skill2_DmgXRay, 1.9},
    {"IronLaser", 52, "Skill3", Dodge::OutOfStrip, &G::EnemyIronBoss_Skill3_DmgLazer},
    {"ThorLightning", 53, "Skill1", Dodge::OffMarkers, &G::EnemyThorBoss_Skill1_DmgThunderMul, 5, "Storm/Mark"},
    {"ThorHammer", 53, "Skill2", Dodge::OffMarkers, &G::EnemyThorBoss_Skill2_DmgHammerMul, 5, "Storm/Hammer"},
    {"ThorStorm", 53, "Skill3", Dodge::Away, &G::EnemyThorBoss_Skill3_DmgThunderCircleMul, 3},
    {"Fire", 14, "Warning", Dodge::Away, &G::EnemyFireman_CastSkillDmgMul, 0},
    {"WolfCharge", 29, "Anticipation", Dodge::OutOfStrip, &G::PerDmgSkillEnemyWolf},
    {"EliteFire", 114, "Warning", Dodge::Away, &G::EnemyFireman_CastSkillDmgMul, 0},
    {"EliteStamp", 115, "Skill1", Dodge::Away, &G::PerDmgSkillEnemyAthlete, 0},
    {"EliteWolf", 129, "Anticipation", Dodge::OutOfStrip, &G::PerDmgSkillEnemyWolf},
    {"EliteLeap", 140, "Skill_Start", Dodge::OffMarkers, &G::EnemyWrestler_DmgMulSkill1, 5, landing},
    {"ElitePaw", 143, "Attack", Dodge::Away, &G::EnemyPolarBear_AttackDmgMul, 0},
    {"EliteRocket", 149, "Attack", Dodge::OffMarkers, &G::EnemyCaptainSoldier_ExplosionDmgMul, 5, landing},
    {"EliteBat", 154, "Skill", Dodge::Away, &G::EnemyBaseBall_AttackDmgMul, 0},
    {"EliteBoar", 157, "Anticipation", Dodge::OutOfStrip, &G::EnemyPig_PerDmgSkill},
};
// clang-format on

class Dodges : public Sparring, public testing::WithParamInterface<WithSeed<SkillToAvoid>> {
protected:
    Dodges() : Sparring(std::get<int>(GetParam())) { rules->AllowsSummoning = false; }

    void Walk(Vec direction) {
        constexpr float speed = 4;  // of the slowest hero
        if (direction.Length() > .01f) hero->Position += Direction(direction) * (speed * Time::Step);
    }

    // Keeps the hero at a distance until the skill starts. Skills that start while the boss is too close are ignored.
    bool WaitForSkill() {
        constexpr double timeout = 120;
        for (double end = Time::Now() + timeout; Time::Now() < end;) {
            bool hasStarted = Within(end - Time::Now(), [&] {
                Vec offset = hero->Position - boss->Position();
                if (offset.Length() < skill.StartDistance) Walk(offset);
                return boss->sa->GetAnimationName() == skill.Animation;
            });
            bool isFar = Distance(hero->Position, boss->Position()) > skill.StartDistance - .2f;
            if (hasStarted && isFar) return true;
            Within(9, [&] { return boss->sa->GetAnimationName() != skill.Animation; });
        }
        return false;
    }

    Vec GetEscapeDirection() {
        Vec fromBoss = hero->Position - boss->Position();
        switch (skill.Method) {
            case Dodge::Aside:
                return {-fromBoss.Y, fromBoss.X};
            case Dodge::Away:
                return fromBoss;
            case Dodge::Behind:
                return {fromBoss.Y, -fromBoss.X};
            case Dodge::Between:
            case Dodge::OffMarkers:
                return GetWayToNearestSafePosition();
            case Dodge::OutOfStrip:
                return GetWayOutOfStrip();
            case Dodge::OutOfTheWay:
                return GetWayPastRollingObject();
        }
        return {};
    }

    // Returns the visible radius of an object.
    static float GetVisibleRadius(Object& object) {
        float radius = 0;
        for (Image* image : object.FindComponentsInChildren<Image>()) {
            if (image->Owner().Name == "bolt") continue;  // the bolt falls from above and is not on the ground yet
            float halfWidth = image->Pic.Size().X / 200;  // 100 pixels are one unit
            radius = std::max(radius, Distance(image->Owner().ToWorld({halfWidth, 0}), object.WorldPosition()));
        }
        return radius;
    }

    // To dodge an attack, the hero moves only just out of its visible area.
    static constexpr float heroRadius = .35f, margin = .1f;
    bool IsThreatenedBy(Object& object, Point position) {
        Vec offset = position - object.WorldPosition();
        float distance = offset.Length();
        if (skill.Method == Dodge::Between) {  // also avoids the path of a flying shot
            Direction direction = Direction::FromDegrees(object.Rotation);
            if (Dot(offset, direction) < 0) return false;
            distance = std::abs(offset.X * direction.Y() - offset.Y * direction.X());
        }
        return distance < GetVisibleRadius(object) + heroRadius + margin;
    }
    Vec GetWayToNearestSafePosition() {
        constexpr float maxDistance = 5, step = .1f;
        std::vector<Object*> objects = All(skill.ObjectsToAvoid);
        for (float distance = 0; distance < maxDistance; distance += step)
            for (float degrees = 0; degrees < 360; degrees += 15) {
                Vec direction = Direction::FromDegrees(degrees) * distance;
                Point position = hero->Position + direction;
                if (std::ranges::none_of(objects, [&](Object* object) { return IsThreatenedBy(*object, position); }))
                    return direction;
            }
        return {};
    }

    Vec GetWayOutOfStrip() {
        for (auto* strip : World::GetScene().FindComponentsInChildren<WarningStrip>()) {
            if (!strip->IsActive()) continue;
            Vec offset = hero->Position - strip->Owner().WorldPosition();
            Direction left = Direction::FromDegrees(strip->Owner().Rotation + 90);
            float sideDistance = offset.X * left.X() + offset.Y * left.Y(), halfWidth = strip->Owner().Scale.Y / 2;
            if (std::abs(sideDistance) < halfWidth + heroRadius + margin) return left * (sideDistance < 0 ? -1.f : 1.f);
        }
        return {};
    }

    Vec GetWayPastRollingObject() {
        constexpr float maxDistance = 5;
        for (Object* object : All(skill.ObjectsToAvoid)) {
            Vec offset = hero->Position - object->WorldPosition();
            Direction left = Direction::FromDegrees(object->Rotation + 90);
            bool isLeft = offset.X * left.X() + offset.Y * left.Y() > 0;
            if (offset.Length() < maxDistance) return left * (isLeft ? 1.f : -1.f);
        }
        return {};
    }

    bool IsHarmed() const {
        // The damage of snowballs does not depend on the boss.
        bool isSnowball = skill.DamageFactor == &G::EnemySantaBoss_DamageBulletAttackBase;
        float damage = (skill.DamageFactor ? tuning.*skill.DamageFactor : 1) * (isSnowball ? 1 : float(boss->Dmg));
        return skill.StopsHero ? skin->IsRooted : skin->Took(damage) > 0;
    }

    const SkillToAvoid& skill = std::get<SkillToAvoid>(GetParam());
    Enemy* boss = nullptr;
};

void PrintTo(const SkillToAvoid& skill, std::ostream* out) { *out << skill.Name; }
}  // namespace

TEST_P(Dodges, AvoidTheSkill) {
    constexpr double reactionTime = .25, timeout = 5.5;
    if (skill.DamageFactor) tuning.*skill.DamageFactor *= 1.01f;  // makes the damage of this skill unique
    boss = &Spawn(skill.Boss, {0, 5});
    if (skill.NeedsHalfHealth) boss->SetHp(boss->MaxHp * .45f);
    // The usual attack causes the same damage, so it is disabled.
    if (skill.Method == Dodge::Between) boss->RangeAttack = 0;
    for (int attempt = 0; attempt < 3; attempt++) {  // a single success could be chance
        if (!WaitForSkill()) {
            EXPECT_GT(attempt, 0) << "the boss never used the skill";
            break;
        }
        skin->Hits.clear();
        skin->IsRooted = false;
        Pass(reactionTime);
        Within(timeout, [&] {
            Walk(GetEscapeDirection());
            return IsHarmed() || (skill.Animation != "Attack" && boss->sa->GetAnimationName() == "Attack");
        });
        EXPECT_FALSE(IsHarmed()) << "attempt " << attempt << " " << Distance(hero->Position, boss->Position())
                                 << " units away from the boss, which plays " << boss->sa->GetAnimationName();
    }
}
INSTANTIATE_TEST_SUITE_P(, Dodges, testing::Combine(testing::ValuesIn(skillsToAvoid), firstSeed),
                         NameWithSeed<SkillToAvoid>);
INSTANTIATE_TEST_SUITE_P(Long, Dodges, testing::Combine(testing::ValuesIn(skillsToAvoid), otherSeeds),
                         NameWithSeed<SkillToAvoid>);
