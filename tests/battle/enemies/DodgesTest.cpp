#include "battle/enemies/AlertSkill.h"
#include "engine/screen/Image.h"
#include "tests/battle/enemies/Sparring.h"

namespace {
// How a player gets away from a skill. He sees it begin, takes a moment to understand, and then walks.
enum class Dodge {
    Aside,    // across the way that it comes
    Away,     // from the boss
    Behind,   // what turns, and with it
    Between,  // two shots of a fan
    Off,      // the places that are marked; elsewhere he can stand still
    Strip,    // out of the strip on the ground
    Clear,    // of the way of what rolls
};

struct Danger {
    std::string Name;
    int Boss = 0;
    std::string Move;  // with which it begins
    Dodge Out = Dodge::Aside;
    float GameConfig::*Power = nullptr;  // of its blows, times the boss's damage; none: just his damage
    float From = 5;                      // how far away the hero is when it begins
    std::string Marks;                   // what he keeps off
    bool Wounded = false;                // it comes only when half of the boss's health is gone
    bool Roots = false;                  // instead of hurting
};

using G = GameConfig;
const std::string landing = "Enemy/AlertPosition";
// clang-format off
const Danger dangers[] = {
    {"BigQuake", 20, "Skill1", Dodge::Aside, &G::PerDmgSkill1EnemyBigBoss, 2.5},
    {"BigLeap", 20, "Skill3_Start", Dodge::Off, &G::PerDmgSkill3EnemyBigBoss, 5, landing, true},
    {"UfoLight", 21, "Skill1", Dodge::Away, &G::PerDmgSkill1EnemyUFO},
    {"UfoRay", 21, "Skill2", Dodge::Away, &G::PerDmgSkill2EnemyUFO},
    {"UfoStars", 21, "Skill3", Dodge::Aside, nullptr, 5, "", true},
    {"PirateKegs", 22, "Skill1", Dodge::Off, &G::PerDmgSkill1EnemyPirateBoss, 5, "Pirate/Keg"},
    {"PirateCannon", 22, "Skill2", Dodge::Off, &G::PerDmgSkill2EnemyPirateBoss, 5, "Pirate/Ball"},
    {"PirateWhirlpools", 22, "Skill3", Dodge::Off, &G::PerDmgSkill3EnemyPirateBoss, 5, "Pirate/Whirlpool"},
    {"BullCharge", 23, "Anticipation", Dodge::Strip, &G::PerDmgSkill1EnemyBullBoss},
    {"BullStamp", 23, "Skill2", Dodge::Away, &G::PerDmgSkill2EnemyBullBoss, 0},
    {"BullFire", 23, "Transform", Dodge::Off, &G::PerDmgSkill3EnemyBullBoss, 5, "Enemy/Scorch", true},
    {"SelenaRing", 24, "Start_Skill1", Dodge::Away, &G::DmgRotateBossSelena},
    {"SelenaFlyingLights", 24, "Start_Skill1", Dodge::Aside, &G::DmgFlyBossSelena},
    {"SelenaMirror", 24, "Teleport_Skill2", Dodge::Strip, &G::PerDmgSkill2SelenaBoss},
    {"ReflectionRing", 19, "Start_Skill1", Dodge::Away, &G::DmgRotateEnemySelena},
    {"SuperLeap", 25, "Skill1_Start", Dodge::Off, &G::PerDmgSkill1EnemySuperBoss, 5, landing},
    {"SuperBreath", 25, "Skill2", Dodge::Behind, &G::PerDmgSkill2EnemySuperBoss, 1.5},
    {"SuperCharge", 25, "Skill3_Loop", Dodge::Strip, &G::PerDmgSkill3EnemySuperBoss},
    {"WerewolfWaves", 26, "Skill2", Dodge::Aside, &G::PerDmgSkill2EnemyWerewolfBoss, 4},
    {"WerewolfCharge", 26, "Skill3_Start_Loop", Dodge::Strip, &G::PerDmgSkill3WerewolfBoss},
    {"SpiderWebs", 27, "Skill1", Dodge::Aside, nullptr, 5, "", false, true},
    {"ReaperScythe", 32, "Skill1", Dodge::Aside, &G::EnemyGrimReaper_CastSkill1DmgMul},
    {"ReaperAmbush", 32, "Skill2_Teleport", Dodge::Off, &G::EnemyGrimReaper_CastSkill2DmgMul, 5, landing},
    {"ReaperRing", 32, "Skill3", Dodge::Off, &G::EnemyGrimReaper_ScytheDmgMul, 5, "Reaper/Planted"},
    {"SantaCharge", 44, "Anticipation", Dodge::Strip, &G::EnemySantaBoss_DamageDashSkill1},
    {"SantaFan", 44, "Skill3", Dodge::Between, &G::EnemySantaBoss_DamageBulletAttackBase, 8, "Frost/Snowball"},
    {"DraculaBats", 46, "Skill1", Dodge::Aside, &G::EnemyDraculaBoss_Skill1_BatDmgMul},
    {"DraculaDrops", 46, "Skill2", Dodge::Off, &G::EnemyDraculaBoss_Skill2_BallDmgExplosionMul, 5, "Murmur/Drop"},
    {"DraculaSwoop", 46, "Skill3_Start_Loop", Dodge::Strip, &G::EnemyDraculaBoss_Skill3_DmgMul},
    {"CommanderFan", 47, "Skill1", Dodge::Between, &G::EnemyCommanderBoss_Base_DmgBulletPerRay, 6, "Brass/Shot"},
    {"CommanderRaid", 47, "Skill2", Dodge::Off, &G::EnemyCommanderBoss_Skill2_DmgPerBomb, 5, "Brass/Bomb"},
    {"YetiLeaps", 51, "Skill1_Start", Dodge::Off, &G::EnemyYetiBoss_Skill1_DmgExplodeJumpMul, 5, landing},
    {"YetiBall", 51, "Skill2", Dodge::Clear, &G::EnemyYetiBoss_Skill2_DmgBallMul, 3, "Snow/Ball"},
    {"YetiSpikes", 51, "Skill3_Start", Dodge::Off, &G::EnemyYetiBoss_Skill3_DmgExplodeMul, 5, "Snow/Spikes"},
    {"IronRockets", 52, "Skill1", Dodge::Off, &G::EnemyIronBoss_Skill_DmgExplodeRocket, 5, "Unit/Mark"},
    {"IronBeams", 52, "Warning", Dodge::Away, &G::EnemyIronBoss_Skill2_DmgXRay, 1.9},
    {"IronLaser", 52, "Skill3", Dodge::Strip, &G::EnemyIronBoss_Skill3_DmgLazer},
    {"ThorLightning", 53, "Skill1", Dodge::Off, &G::EnemyThorBoss_Skill1_DmgThunderMul, 5, "Storm/Mark"},
    {"ThorHammer", 53, "Skill2", Dodge::Off, &G::EnemyThorBoss_Skill2_DmgHammerMul, 5, "Storm/Hammer"},
    {"ThorStorm", 53, "Skill3", Dodge::Away, &G::EnemyThorBoss_Skill3_DmgThunderCircleMul, 3},
    {"EliteFire", 114, "Warning", Dodge::Away, &G::EnemyFireman_CastSkillDmgMul, 0},
    {"EliteStamp", 115, "Skill1", Dodge::Away, &G::PerDmgSkillEnemyAthlete, 0},
    {"EliteWolf", 129, "Anticipation", Dodge::Strip, &G::PerDmgSkillEnemyWolf},
    {"EliteLeap", 140, "Skill_Start", Dodge::Off, &G::EnemyWrestler_DmgMulSkill1, 5, landing},
    {"ElitePaw", 143, "Attack", Dodge::Away, &G::EnemyPolarBear_AttackDmgMul, 0},
    {"EliteRocket", 149, "Attack", Dodge::Off, &G::EnemyCaptainSoldier_ExplosionDmgMul, 5, landing},
    {"EliteBat", 154, "Skill", Dodge::Away, &G::EnemyBaseBall_AttackDmgMul, 0},
    {"EliteBoar", 157, "Anticipation", Dodge::Strip, &G::EnemyPig_PerDmgSkill},
};
// clang-format on

class Dodges : public Sparring, public testing::WithParamInterface<WithSeed<Danger>> {
protected:
    Dodges() : Sparring(std::get<int>(GetParam())) {}

    void Walk(Vec way) {
        constexpr float speed = 4;  // of the slowest hero
        if (way.Length() > .01f) hero->Position += Direction(way) * (speed * Time::Step);
    }

    // The hero keeps his distance until it begins. It does not count when he is caught up with.
    bool Begins() {
        constexpr double twoMinutes = 120;
        for (double end = Time::Now() + twoMinutes; Time::Now() < end;) {
            bool begins = Within(end - Time::Now(), [&] {
                Vec off = hero->Position - boss->Position();
                if (off.Length() < danger.From) Walk(off);
                return boss->sa->GetMove() == danger.Move;
            });
            bool isFar = Distance(hero->Position, boss->Position()) > danger.From - .2f;
            if (begins && isFar) return true;
            Within(9, [&] { return boss->sa->GetMove() != danger.Move; });
        }
        return false;
    }

    Vec WayOut() {
        Vec fromBoss = hero->Position - boss->Position();
        switch (danger.Out) {
            case Dodge::Aside:
                return {-fromBoss.Y, fromBoss.X};
            case Dodge::Away:
                return fromBoss;
            case Dodge::Behind:
                return {fromBoss.Y, -fromBoss.X};
            case Dodge::Between:
            case Dodge::Off:
                return ToNearestSafePlace();
            case Dodge::Strip:
                return OutOfStrip();
            case Dodge::Clear:
                return OffItsWay();
        }
        return {};
    }

    // How far what is seen of it reaches.
    static float Rim(Object& mark) {
        float rim = 0;
        for (Image* pic : mark.FindAllInChildren<Image>()) {
            if (pic->Owner().Name == "bolt") continue;  // comes from above
            float half = pic->Pic.Size().X / 200;       // a hundred pixels are one unit
            rim = std::max(rim, Distance(pic->Owner().ToWorld({half, 0}), mark.WorldPosition()));
        }
        return rim;
    }

    // The smallest step that is enough, if what is seen is true.
    static constexpr float body = .35f, spare = .1f;
    bool Threatens(Object& mark, Point where) {
        Vec off = where - mark.WorldPosition();
        float apart = off.Length();
        if (danger.Out == Dodge::Between) {  // it flies on
            Direction way = Direction::FromDegrees(mark.Rotation);
            if (Dot(off, way) < 0) return false;
            apart = std::abs(off.X * way.Y() - off.Y * way.X());
        }
        return apart < Rim(mark) + body + spare;
    }
    Vec ToNearestSafePlace() {
        constexpr float farthest = 5, step = .1f;
        std::vector<Object*> marks = All(danger.Marks);
        for (float far = 0; far < farthest; far += step)
            for (float degrees = 0; degrees < 360; degrees += 15) {
                Vec way = Direction::FromDegrees(degrees) * far;
                Point there = hero->Position + way;
                if (std::ranges::none_of(marks, [&](Object* one) { return Threatens(*one, there); })) return way;
            }
        return {};
    }

    Vec OutOfStrip() {
        for (auto* strip : World::GetScene().FindAllInChildren<AlertSkill>()) {
            if (!strip->IsActive()) continue;
            Vec off = hero->Position - strip->Owner().WorldPosition();
            Direction left = Direction::FromDegrees(strip->Owner().Rotation + 90);
            float aside = off.X * left.X() + off.Y * left.Y(), half = strip->Owner().Scale.Y / 2;
            if (std::abs(aside) < half + body + spare) return left * (aside < 0 ? -1.f : 1.f);
        }
        return {};
    }

    Vec OffItsWay() {
        constexpr float near = 5;
        for (Object* one : All(danger.Marks)) {
            Vec off = hero->Position - one->WorldPosition();
            Direction left = Direction::FromDegrees(one->Rotation + 90);
            bool isLeft = off.X * left.X() + off.Y * left.Y() > 0;
            if (off.Length() < near) return left * (isLeft ? 1.f : -1.f);
        }
        return {};
    }

    bool IsHarmed() const {
        bool isSnowball = danger.Power == &G::EnemySantaBoss_DamageBulletAttackBase;  // the same however strong he is
        float blow = (danger.Power ? tuning.*danger.Power : 1) * (isSnowball ? 1 : float(boss->Dmg));
        return danger.Roots ? skin->IsRooted : skin->Took(blow) > 0;
    }

    const Danger& danger = std::get<Danger>(GetParam());
    Enemy* boss = nullptr;
};

void PrintTo(const Danger& danger, std::ostream* out) { *out << danger.Name; }
}  // namespace

TEST_P(Dodges, ComeInTime) {
    constexpr double reaction = .25, longestSkill = 5.5;
    if (danger.Power) tuning.*danger.Power *= 1.01f;  // tells its blows from all others
    boss = &Spawn(danger.Boss, {0, 5});
    if (danger.Wounded) boss->SetHp(boss->MaxHp * .45f);
    if (danger.Out == Dodge::Between) boss->RangeAttack = 0;  // each shot of his usual attack hurts as much
    for (int time = 0; time < 3; time++) {                    // once could be luck
        if (!Begins()) {
            EXPECT_GT(time, 0) << "it never came";
            break;
        }
        skin->Blows.clear();
        skin->IsRooted = false;
        Pass(reaction);
        Within(longestSkill, [&] {
            Walk(WayOut());
            return IsHarmed() || (danger.Move != "Attack" && boss->sa->GetMove() == "Attack");
        });
        EXPECT_FALSE(IsHarmed()) << "time " << time << " " << Distance(hero->Position, boss->Position()) << " away in "
                                 << boss->sa->GetMove();
    }
}
INSTANTIATE_TEST_SUITE_P(, Dodges, testing::Combine(testing::ValuesIn(dangers), firstSeed), NameWithSeed<Danger>);
INSTANTIATE_TEST_SUITE_P(Long, Dodges, testing::Combine(testing::ValuesIn(dangers), otherSeeds), NameWithSeed<Danger>);
