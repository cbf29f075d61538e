#include <set>

#include "tests/battle/enemies/Sparring.h"

namespace {
// The expected result of a skill.
enum class Result {
    Damage,  // a hit with `DamageFactor`, or 1 if it is not set
    Touch,   // damage by touching the boss
    Summon,  // the boss summons enemies with one of the IDs in `SummonedIds`
    Root,
    DropLoot,  // loot for the hero
};

struct BossSkill {
    std::string Name;
    int Boss = 0;
    std::string Animation;    // animation at the start of the skill
    std::string WarningSign;  // template or part that warns the player; empty = the boss itself
    float GameConfig::*DamageFactor = nullptr;
    bool MustStepOnSign = false;   // the skill only affects a hero who walks onto the sign
    bool NeedsHalfHealth = false;  // only used at half health
    int SignCount = 1;             // number of simultaneous signs
    Result ExpectedResult = Result::Damage;
    std::set<int> SummonedIds = {};
    bool NeedsCloseHero = false;  // only reaches a hero who stays close
};

using G = GameConfig;
const std::string strip = "Enemy/AlertSkill", target = "Enemy/AlertPosition";
// clang-format off
const BossSkill skills[] = {
    {"BigQuake", 20, "Skill1", "Tusker/Way", &G::PerDmgSkill1EnemyBigBoss},
    {.Name = "BigMinions", .Boss = 20, .Animation = "Skill2", .ExpectedResult = Result::Summon, .SummonedIds = {0, 1, 2}},
    {.Name = "BigLeap", .Boss = 20, .Animation = "Skill3_Start", .WarningSign = target, .DamageFactor = &G::PerDmgSkill3EnemyBigBoss, .NeedsHalfHealth = true},
    {"UfoLight", 21, "Skill1", "ray", &G::PerDmgSkill1EnemyUFO},
    {"UfoRay", 21, "Skill2", "Visitor/Ray", &G::PerDmgSkill2EnemyUFO, true},
    {.Name = "UfoStars", .Boss = 21, .Animation = "Skill3", .WarningSign = "Visitor/Star", .NeedsHalfHealth = true},
    {"PirateKegs", 22, "Skill1", "Pirate/Keg", &G::PerDmgSkill1EnemyPirateBoss, true},
    {"PirateCannon", 22, "Skill2", "Pirate/Ball", &G::PerDmgSkill2EnemyPirateBoss, true},
    {"PirateWhirlpools", 22, "Skill3", "Pirate/Whirlpool", &G::PerDmgSkill3EnemyPirateBoss, true},
    {"BullCharge", 23, "Anticipation", strip, &G::PerDmgSkill1EnemyBullBoss},
    {.Name = "BullStamp", .Boss = 23, .Animation = "Skill2", .DamageFactor = &G::PerDmgSkill2EnemyBullBoss, .NeedsCloseHero = true},
    {"BullFire", 23, "Transform", "Enemy/Scorch", &G::PerDmgSkill3EnemyBullBoss, true, true},
    {"SelenaRing", 24, "Start_Skill1", "Mirror/Light", &G::DmgRotateBossSelena, true},
    {"SelenaFlyingLights", 24, "Start_Skill1", "Mirror/Wisp", &G::DmgFlyBossSelena, true},
    {"SelenaMirror", 24, "Teleport_Skill2", "Mirror/Way", &G::PerDmgSkill2SelenaBoss},
    {.Name = "SelenaReflections", .Boss = 24, .Animation = "Skill3", .NeedsHalfHealth = true, .ExpectedResult = Result::Summon, .SummonedIds = {19}},
    {"ReflectionRing", 19, "Start_Skill1", "Mirror/Light", &G::DmgRotateEnemySelena, true},
    {"ReflectionFlyingLights", 19, "Start_Skill1", "Mirror/Wisp", &G::DmgFlyEnemySelena, true},
    {"SuperLeap", 25, "Skill1_Start", target, &G::PerDmgSkill1EnemySuperBoss},
    {"SuperBreath", 25, "Skill2", "Jaw/Flame", &G::PerDmgSkill2EnemySuperBoss},
    {"SuperCharge", 25, "Skill3_Loop", strip, &G::PerDmgSkill3EnemySuperBoss},
    {.Name = "WerewolfPack", .Boss = 26, .Animation = "Skill1", .WarningSign = "Prefabs/Enemy/29", .ExpectedResult = Result::Summon, .SummonedIds = {29}},
    {"WerewolfWaves", 26, "Skill2", "Wolf/Wave", &G::PerDmgSkill2EnemyWerewolfBoss},
    {"WerewolfCharge", 26, "Skill3_Start_Loop", strip, &G::PerDmgSkill3WerewolfBoss},
    {.Name = "SpiderWebs", .Boss = 27, .Animation = "Skill1", .WarningSign = "Silk/Web", .ExpectedResult = Result::Root},
    {.Name = "SpiderBrood", .Boss = 27, .Animation = "Skill2", .ExpectedResult = Result::Summon, .SummonedIds = {37}},
    {.Name = "SpiderLeap", .Boss = 27, .Animation = "Skill3_Start", .WarningSign = target, .ExpectedResult = Result::Touch},
    {"ReaperScythe", 32, "Skill1", "Reaper/Scythe", &G::EnemyGrimReaper_CastSkill1DmgMul},
    {"ReaperAmbush", 32, "Skill2_Teleport", target, &G::EnemyGrimReaper_CastSkill2DmgMul},
    {"ReaperRing", 32, "Skill3", "Reaper/Mark", &G::EnemyGrimReaper_ScytheDmgMul, true},
    {"SantaCharge", 44, "Anticipation", strip, &G::EnemySantaBoss_DamageDashSkill1},
    {.Name = "SantaGifts", .Boss = 44, .Animation = "Skill2", .WarningSign = "Frost/Gift", .MustStepOnSign = true, .ExpectedResult = Result::DropLoot},
    {.Name = "SantaFan", .Boss = 44, .Animation = "Skill3", .WarningSign = "Frost/Snowball", .DamageFactor = &G::EnemySantaBoss_DamageBulletAttackBase, .SignCount = 10},
    {"DraculaBats", 46, "Skill1", "Enemy/FlyingBat", &G::EnemyDraculaBoss_Skill1_BatDmgMul},
    {"DraculaDrops", 46, "Skill2", "Murmur/Drop", &G::EnemyDraculaBoss_Skill2_BallDmgExplosionMul, true},
    {"DraculaSwoop", 46, "Skill3_Start_Loop", strip, &G::EnemyDraculaBoss_Skill3_DmgMul},
    {.Name = "CommanderFan", .Boss = 47, .Animation = "Skill1", .WarningSign = "Brass/Shot", .DamageFactor = &G::EnemyCommanderBoss_Base_DmgBulletPerRay, .SignCount = 5},
    {"CommanderRaid", 47, "Skill2", "Brass/Bomb", &G::EnemyCommanderBoss_Skill2_DmgPerBomb, true},
    {.Name = "CommanderMen", .Boss = 47, .Animation = "Skill3", .WarningSign = "Prefabs/Enemy/49", .ExpectedResult = Result::Summon, .SummonedIds = {49}},
    {"YetiLeaps", 51, "Skill1_Start", target, &G::EnemyYetiBoss_Skill1_DmgExplodeJumpMul},
    {"YetiBall", 51, "Skill2", "Snow/Ball", &G::EnemyYetiBoss_Skill2_DmgBallMul, true},
    {"YetiSpikes", 51, "Skill3_Start", "Snow/Spikes", &G::EnemyYetiBoss_Skill3_DmgExplodeMul, true},
    {"IronRockets", 52, "Skill1", "Unit/Mark", &G::EnemyIronBoss_Skill_DmgExplodeRocket, true},
    {.Name = "IronBeams", .Boss = 52, .Animation = "Skill2", .WarningSign = "Boss/Beam", .DamageFactor = &G::EnemyIronBoss_Skill2_DmgXRay, .NeedsCloseHero = true},
    {"IronLaser", 52, "Skill3", "Unit/Line", &G::EnemyIronBoss_Skill3_DmgLazer},
    {"ThorLightning", 53, "Skill1", "Storm/Mark", &G::EnemyThorBoss_Skill1_DmgThunderMul, true},
    {"ThorHammer", 53, "Skill2", "Storm/Hammer", &G::EnemyThorBoss_Skill2_DmgHammerMul},
    {"ThorStorm", 53, "Skill3", "skill3_CircleThunder", &G::EnemyThorBoss_Skill3_DmgThunderCircleMul},
};
// clang-format on

class BossSkills : public Sparring, public testing::WithParamInterface<WithSeed<BossSkill>> {
protected:
    BossSkills() : Sparring(std::get<int>(GetParam())) {}

    // The hero stands still or walks until the skill starts, and then does not avoid it.
    void WaitForSkillAndResult(bool isWalking) {
        constexpr double startTimeout = 120, skillTimeout = 9;
        if (skill.DamageFactor) tuning.*skill.DamageFactor *= 1.01f;  // makes the damage of this skill unique
        boss = &Spawn(skill.Boss, {0, 5});
        if (skill.NeedsHalfHealth) boss->SetHp(boss->MaxHp * .45f);
        bool hasStarted = Within(startTimeout, [&] {
            if (isWalking) Walk();
            return boss->sa->GetAnimationName() == skill.Animation;
        });
        ASSERT_TRUE(hasStarted);
        ASSERT_TRUE(Within(skillTimeout, [&] { return FindVisibleSign(); })) << "there was no visible warning";
        skin->Hits.clear();
        EXPECT_TRUE(Within(skillTimeout, [&] { return HasExpectedResult(); }))
            << "the skill did not have the expected result";
    }

private:
    // Walks in a straight line. For skills with `NeedsCloseHero`, the hero turns back after a few units.
    void Walk() {
        constexpr float speed = 4, maxDistance = 4;
        if (skill.NeedsCloseHero && hero->Position.X * heading > maxDistance) heading = -heading;
        hero->Position.X += heading * speed * Time::Step;
    }

    static bool IsOnScreen(Object& object) {
        bool isVisible = false;
        Rect view = Camera::GetCurrent()->GetVisibleArea();
        object.ForEachInSubtree([&](Object& part) { isVisible |= view.Contains(part.WorldPosition()); });
        // One visible part of a beam is enough.
        if (auto* area = object.FindComponentInChildren<Area>(); area && area->Size.X > 0)
            for (float x = 0; x < area->Size.X; x++) isVisible |= view.Contains(object.ToWorld({x, 0}));
        return isVisible;
    }

    bool FindVisibleSign() {
        if (skill.WarningSign.empty())
            return boss->sa->GetAnimationName() == skill.Animation && IsOnScreen(*boss->content);
        std::vector<Object*> signs = All(skill.WarningSign);
        auto visibleSign = std::ranges::find_if(signs, [](Object* object) { return IsOnScreen(*object); });
        if (int(signs.size()) < skill.SignCount || visibleSign == signs.end()) return false;
        sign = *visibleSign;
        return true;
    }

    bool HasExpectedResult() {
        if (skill.MustStepOnSign) {
            std::vector<Object*> remainingSigns = All(skill.WarningSign);
            if (!sign && !remainingSigns.empty()) sign = remainingSigns[0];  // the first gift may have disappeared
            if (sign) hero->Position = sign->WorldPosition();
        }
        switch (skill.ExpectedResult) {
            case Result::Damage:
                return skin->Took(GetExpectedDamage()) > 0;
            case Result::Touch:
                return skin->Took(boss->BodyDamage) > 0;
            case Result::Summon:
                return std::ranges::any_of(factory->GetLivingEnemies(),
                                           [&](Enemy* enemy) { return skill.SummonedIds.contains(enemy->Entity->Id); });
            case Result::Root:
                return skin->IsRooted;
            case Result::DropLoot:
                return !rules->Dropped.empty();
        }
        return false;
    }

    float GetExpectedDamage() const {
        if (!skill.DamageFactor) return boss->Dmg;
        // The damage of snowballs does not depend on the boss.
        bool isSnowball = skill.DamageFactor == &G::EnemySantaBoss_DamageBulletAttackBase;
        return tuning.*skill.DamageFactor * (isSnowball ? 1 : float(boss->Dmg));
    }

    const BossSkill& skill = std::get<BossSkill>(GetParam());
    Enemy* boss = nullptr;
    Ref<Object> sign;
    float heading = 1;
};

void PrintTo(const BossSkill& skill, std::ostream* out) { *out << skill.Name; }
}  // namespace

TEST_P(BossSkills, AreAnnouncedAndAffectAStandingHero) { WaitForSkillAndResult(false); }
TEST_P(BossSkills, AreAnnouncedAndAffectAWalkingHero) { WaitForSkillAndResult(true); }
INSTANTIATE_TEST_SUITE_P(, BossSkills, testing::Combine(testing::ValuesIn(skills), firstSeed), NameWithSeed<BossSkill>);
INSTANTIATE_TEST_SUITE_P(Long, BossSkills, testing::Combine(testing::ValuesIn(skills), otherSeeds),
                         NameWithSeed<BossSkill>);
