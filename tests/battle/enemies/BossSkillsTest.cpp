#include <set>

#include "tests/battle/enemies/Sparring.h"

namespace {
// What a skill is for.
enum class Does {
    Hurt,   // by `Power` times the boss's damage, or by just his damage
    Touch,  // with his body
    Call,   // others of the kinds `Calls`
    Root,
    Give,  // something to pick up
};

struct BossSkill {
    std::string Name;
    int Boss = 0;
    std::string Move;  // with which it begins
    std::string Sign;  // the template or part that the player sees before it hits; none: the boss himself
    float GameConfig::*Power = nullptr;
    bool StepOnSign = false;  // it is laid beside the hero, and harms only who goes there
    bool Wounded = false;     // it comes only when half of his health is gone
    int Signs = 1;            // so many at once
    Does For = Does::Hurt;
    std::set<int> Calls = {};
    bool Near = false;  // it reaches only a hero who stays around
};

using G = GameConfig;
const std::string strip = "Enemy/AlertSkill", target = "Enemy/AlertPosition";
// clang-format off
const BossSkill skills[] = {
    {"BigQuake", 20, "Skill1", "Tusker/Quake", &G::PerDmgSkill1EnemyBigBoss},
    {.Name = "BigMinions", .Boss = 20, .Move = "Skill2", .For = Does::Call, .Calls = {0, 1, 2}},
    {.Name = "BigLeap", .Boss = 20, .Move = "Skill3_Start", .Sign = target, .Power = &G::PerDmgSkill3EnemyBigBoss, .Wounded = true},
    {"UfoLight", 21, "Skill1", "ray", &G::PerDmgSkill1EnemyUFO},
    {"UfoRay", 21, "Skill2", "Visitor/Ray", &G::PerDmgSkill2EnemyUFO, true},
    {.Name = "UfoStars", .Boss = 21, .Move = "Skill3", .Sign = "Visitor/Star", .Wounded = true},
    {"PirateKegs", 22, "Skill1", "Pirate/Keg", &G::PerDmgSkill1EnemyPirateBoss, true},
    {"PirateCannon", 22, "Skill2", "Pirate/Ball", &G::PerDmgSkill2EnemyPirateBoss, true},
    {"PirateWhirlpools", 22, "Skill3", "Pirate/Whirlpool", &G::PerDmgSkill3EnemyPirateBoss, true},
    {"BullCharge", 23, "Anticipation", strip, &G::PerDmgSkill1EnemyBullBoss},
    {.Name = "BullStamp", .Boss = 23, .Move = "Skill2", .Power = &G::PerDmgSkill2EnemyBullBoss, .Near = true},
    {"BullFire", 23, "Transform", "Enemy/Scorch", &G::PerDmgSkill3EnemyBullBoss, true, true},
    {"SelenaRing", 24, "Start_Skill1", "Mirror/Light", &G::DmgRotateBossSelena, true},
    {"SelenaFlyingLights", 24, "Start_Skill1", "Mirror/Wisp", &G::DmgFlyBossSelena, true},
    {"SelenaMirror", 24, "Teleport_Skill2", "Mirror/Way", &G::PerDmgSkill2SelenaBoss},
    {.Name = "SelenaReflections", .Boss = 24, .Move = "Skill3", .Wounded = true, .For = Does::Call, .Calls = {19}},
    {"ReflectionRing", 19, "Start_Skill1", "Mirror/Light", &G::DmgRotateEnemySelena, true},
    {"ReflectionFlyingLights", 19, "Start_Skill1", "Mirror/Wisp", &G::DmgFlyEnemySelena, true},
    {"SuperLeap", 25, "Skill1_Start", target, &G::PerDmgSkill1EnemySuperBoss},
    {"SuperBreath", 25, "Skill2", "Jaw/Flame", &G::PerDmgSkill2EnemySuperBoss},
    {"SuperCharge", 25, "Skill3_Loop", strip, &G::PerDmgSkill3EnemySuperBoss},
    {.Name = "WerewolfPack", .Boss = 26, .Move = "Skill1", .Sign = "Prefabs/Enemy/29", .For = Does::Call, .Calls = {29}},
    {"WerewolfWaves", 26, "Skill2", "Wolf/Wave", &G::PerDmgSkill2EnemyWerewolfBoss},
    {"WerewolfCharge", 26, "Skill3_Start_Loop", strip, &G::PerDmgSkill3WerewolfBoss},
    {.Name = "SpiderWebs", .Boss = 27, .Move = "Skill1", .Sign = "Silk/Web", .For = Does::Root},
    {.Name = "SpiderBrood", .Boss = 27, .Move = "Skill2", .For = Does::Call, .Calls = {37}},
    {.Name = "SpiderLeap", .Boss = 27, .Move = "Skill3_Start", .Sign = target, .For = Does::Touch},
    {"ReaperScythe", 32, "Skill1", "Reaper/Scythe", &G::EnemyGrimReaper_CastSkill1DmgMul},
    {"ReaperAmbush", 32, "Skill2_Teleport", target, &G::EnemyGrimReaper_CastSkill2DmgMul},
    {"ReaperRing", 32, "Skill3", "Reaper/Mark", &G::EnemyGrimReaper_ScytheDmgMul, true},
    {"SantaCharge", 44, "Anticipation", strip, &G::EnemySantaBoss_DamageDashSkill1},
    {.Name = "SantaGifts", .Boss = 44, .Move = "Skill2", .Sign = "Frost/Gift", .StepOnSign = true, .For = Does::Give},
    {.Name = "SantaFan", .Boss = 44, .Move = "Skill3", .Sign = "Frost/Snowball", .Power = &G::EnemySantaBoss_DamageBulletAttackBase, .Signs = 10},
    {"DraculaBats", 46, "Skill1", "Enemy/FlyingBat", &G::EnemyDraculaBoss_Skill1_BatDmgMul},
    {"DraculaDrops", 46, "Skill2", "Murmur/Drop", &G::EnemyDraculaBoss_Skill2_BallDmgExplosionMul, true},
    {"DraculaSwoop", 46, "Skill3_Start_Loop", strip, &G::EnemyDraculaBoss_Skill3_DmgMul},
    {.Name = "CommanderFan", .Boss = 47, .Move = "Skill1", .Sign = "Brass/Shot", .Power = &G::EnemyCommanderBoss_Base_DmgBulletPerRay, .Signs = 5},
    {"CommanderRaid", 47, "Skill2", "Brass/Bomb", &G::EnemyCommanderBoss_Skill2_DmgPerBomb, true},
    {.Name = "CommanderMen", .Boss = 47, .Move = "Skill3", .Sign = "Prefabs/Enemy/49", .For = Does::Call, .Calls = {49}},
    {"YetiLeaps", 51, "Skill1_Start", target, &G::EnemyYetiBoss_Skill1_DmgExplodeJumpMul},
    {"YetiBall", 51, "Skill2", "Snow/Ball", &G::EnemyYetiBoss_Skill2_DmgBallMul, true},
    {"YetiSpikes", 51, "Skill3_Start", "Snow/Spikes", &G::EnemyYetiBoss_Skill3_DmgExplodeMul, true},
    {"IronRockets", 52, "Skill1", "Unit/Mark", &G::EnemyIronBoss_Skill_DmgExplodeRocket, true},
    {.Name = "IronBeams", .Boss = 52, .Move = "Skill2", .Sign = "Boss/Beam", .Power = &G::EnemyIronBoss_Skill2_DmgXRay, .Near = true},
    {"IronLaser", 52, "Skill3", "Unit/Line", &G::EnemyIronBoss_Skill3_DmgLazer},
    {"ThorLightning", 53, "Skill1", "Storm/Mark", &G::EnemyThorBoss_Skill1_DmgThunderMul, true},
    {"ThorHammer", 53, "Skill2", "Storm/Hammer", &G::EnemyThorBoss_Skill2_DmgHammerMul},
    {"ThorStorm", 53, "Skill3", "skill3_CircleThunder", &G::EnemyThorBoss_Skill3_DmgThunderCircleMul},
};
// clang-format on

class BossSkills : public Sparring, public testing::WithParamInterface<WithSeed<BossSkill>> {
protected:
    BossSkills() : Sparring(std::get<int>(GetParam())) {}

    // The hero stands, or walks until the skill begins; then he lets it happen to him.
    void Meet(bool walks) {
        constexpr double twoMinutes = 120, longestSkill = 9;
        if (skill.Power) tuning.*skill.Power *= 1.01f;  // tells its blows from all others
        boss = &Spawn(skill.Boss, {0, 5});
        if (skill.Wounded) boss->SetHp(boss->MaxHp * .45f);
        bool comes = Within(twoMinutes, [&] {
            if (walks) Walk();
            return boss->sa->GetMove() == skill.Move;
        });
        ASSERT_TRUE(comes);
        ASSERT_TRUE(Within(longestSkill, [&] { return IsAnnounced(); })) << "he could not see it";
        skin->Blows.clear();
        EXPECT_TRUE(Within(longestSkill, [&] { return HasWorked(); })) << "it did nothing";
    }

private:
    // Straight on, whether or not the boss keeps up.
    void Walk() {
        constexpr float speed = 4, turnsAt = 4;
        if (skill.Near && hero->Position.X * heading > turnsAt) heading = -heading;
        hero->Position.X += heading * speed * Time::Step;
    }

    static bool IsOnScreen(Object& what) {
        bool seen = false;
        Rect view = Camera::S()->GetVisibleArea();
        what.ForEach([&](Object& part) { seen |= view.Contains(part.WorldPosition()); });
        if (auto* area = what.FindInChildren<Area>(); area && area->Size.X > 0)  // a beam, of which any stretch will do
            for (float x = 0; x < area->Size.X; x++) seen |= view.Contains(what.ToWorld({x, 0}));
        return seen;
    }

    bool IsAnnounced() {
        if (skill.Sign.empty()) return boss->sa->GetMove() == skill.Move && IsOnScreen(*boss->content);
        std::vector<Object*> signs = All(skill.Sign);
        auto seen = std::ranges::find_if(signs, [](Object* one) { return IsOnScreen(*one); });
        if (int(signs.size()) < skill.Signs || seen == signs.end()) return false;
        sign = *seen;
        return true;
    }

    bool HasWorked() {
        if (skill.StepOnSign) {
            std::vector<Object*> left = All(skill.Sign);
            if (!sign && !left.empty()) sign = left[0];  // some gifts are none
            if (sign) hero->Position = sign->WorldPosition();
        }
        switch (skill.For) {
            case Does::Hurt:
                return skin->Took(Blow()) > 0;
            case Does::Touch:
                return skin->Took(boss->BodyDamage) > 0;
            case Does::Call:
                return std::ranges::any_of(factory->GetLivingEnemies(),
                                           [&](Enemy* e) { return skill.Calls.contains(e->Entity->Id); });
            case Does::Root:
                return skin->IsRooted;
            case Does::Give:
                return !rules->Dropped.empty();
        }
        return false;
    }

    float Blow() const {
        if (!skill.Power) return boss->Dmg;
        bool isSnowball = skill.Power == &G::EnemySantaBoss_DamageBulletAttackBase;  // the same however strong he is
        return tuning.*skill.Power * (isSnowball ? 1 : float(boss->Dmg));
    }

    const BossSkill& skill = std::get<BossSkill>(GetParam());
    Enemy* boss = nullptr;
    Ref<Object> sign;
    float heading = 1;
};

void PrintTo(const BossSkill& skill, std::ostream* out) { *out << skill.Name; }
}  // namespace

TEST_P(BossSkills, ComeAreAnnouncedAndWorkOnAStandingHero) { Meet(false); }
TEST_P(BossSkills, ComeAreAnnouncedAndWorkOnAWalkingHero) { Meet(true); }
INSTANTIATE_TEST_SUITE_P(, BossSkills, testing::Combine(testing::ValuesIn(skills), firstSeed), NameWithSeed<BossSkill>);
INSTANTIATE_TEST_SUITE_P(Long, BossSkills, testing::Combine(testing::ValuesIn(skills), otherSeeds),
                         NameWithSeed<BossSkill>);
