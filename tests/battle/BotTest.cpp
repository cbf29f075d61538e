#include <gtest/gtest.h>

#include "battle/attacks/AttackAppearance.h"
#include "battle/attacks/Blasts.h"
#include "battle/attacks/Bullet.h"
#include "battle/fighters/Bot.h"
#include "battle/map/MapEdges.h"
#include "content/Content.h"
#include "content/progression/Pet.h"
#include "engine/Step.h"
#include "engine/base/RandomStream.h"
#include "engine/screen/Image.h"
#include "engine/view/Camera.h"
#include "engine/view/EffectVisual.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Constant.h"
#include "tests/support/ArenaFixture.h"
#include "tests/support/Templates.h"

namespace {
// Bot tactics that send all bots to the center of the map.
class CenterTactics : public Component, public BotTactics {
public:
    bool CanSeeTarget(const Bot&) override { return true; }
    float GetFleeChance(float) override { return 0; }
    Point GetAttackPosition(const Bot& bot) override { return bot.GetWalkablePositionAround({0, 0}, 2); }
};
COMPONENT(CenterTactics);

class BotTest : public testing::Test {
protected:
    BotTest() {
        LoadBattleTemplates();
        static const std::vector<FileError> errors = LoadContent("assets/tables");
        ResetScene();
    }
    void ResetScene() {
        SeedRandomGenerators(7);
        World::ReplaceScene("bots");
        Object& battle = World::GetScene().AddChild("battle");
        battle.AddComponent<Camera>();
        battle.AddComponent<MapEdges>();
        tactics = &battle.AddComponent<CenterTactics>();
    }
    Bot& SpawnBot(int heroId, Point position, int petId = -1) {
        Bot& bot = *Template::Find("Prefabs/Bot")->Instantiate(World::GetScene()).GetComponent<Bot>();
        bot.Owner().Position = position;
        bot.PvpInfo = {.IdHero = heroId, .Hp = 100'000, .Damage = 50, .IdPet = petId};
        bot.Tactics = tactics;
        bot.Set();
        return bot;
    }
    // Spawns an unarmed hero at the center. Returns whether the hero is hurt within 30 seconds.
    bool HurtsOthers() {
        Bot& target = SpawnBot(0, {0, 0});
        for (int i = 0; i < 30 * 60 && target.Hp == target.MaxHp; i++) StepWorld();
        return target.Hp < target.MaxHp;
    }

    CenterTactics* tactics = nullptr;
};
}  // namespace

TEST_F(BotTest, EachHeroAbilityAndWeaponHurtsOthers) {
    for (auto& ability : Base::Ability) {
        if (ability.Index < Constant::HeroAbilityMin) continue;
        ResetScene();
        bool isHeroAbility = ability.Index < Constant::WeaponAbilityMin;
        Bot& bot = SpawnBot(isHeroAbility ? ability.Index - Constant::HeroAbilityMin : 0, {5, 0});
        bot.LearntAbilities.AcceptAbility(ability.Index);
        EXPECT_TRUE(HurtsOthers()) << GetEnumName(ability.Type);
    }
}

TEST_F(BotTest, ShowsOnlyAttacksOfRivalsInRed) {
    Human* const rival = &SpawnBot(0, {5, 0});
    SpawnBot(0, {0, 0});  // the target of both attacks
    StepWorld();
    for (Human* attacker : {rival, static_cast<Human*>(nullptr)}) {
        Overlap& blast = SpawnBlast(*Template::Find("Ability/Bang"), {0, 0}, {.Source = attacker});
        const auto* explosion = blast.Owner().Find("effect")->GetComponent<EffectVisual>();
        const bool isRed = explosion->Tone.A > 0 && explosion->Tone.R > explosion->Tone.B;
        EXPECT_EQ(isRed, attacker == rival);
        EXPECT_EQ(blast.Owner().Find("rivalArea")->IsActive(), attacker == rival);
        EXPECT_EQ(explosion->FadesInClearing, attacker == rival) << "dangers without a hero stay visible";
        Pool::Release(blast.Owner());  // the second attack reuses this object
    }
}

TEST_F(BotTest, BlastsOfRivalsShowTheirAreaOnlyIfTheyHaveATarget) {
    Human* const rival = &SpawnBot(0, {5, 0});
    SpawnBot(0, {0, 0});
    StepWorld();
    for (float distanceToTarget : {1.f, 3.f}) {
        Overlap& blast = SpawnBlast(*Template::Find("Ability/Bang"), {0, distanceToTarget}, {.Source = rival});
        EXPECT_EQ(blast.Owner().Find("rivalArea")->IsActive(), distanceToTarget < blast.Radius) << distanceToTarget;
        Pool::Release(blast.Owner());  // the second attack reuses this object
    }
}

TEST_F(BotTest, ShotsOfRivalsLookSmallerButCoverTheAreaThatTheyHit) {
    Human* const rival = &SpawnBot(0, {5, 0});
    for (const char* shot : {"Max/Bullet", "Mail/Letter", "Drone/Pellet"}) {
        const auto getDrawnLength = [shot](Human* attacker) {
            Bullet& bullet = Bullet::Spawn(*Template::Find(shot), {0, 0}, {.Source = attacker}, 1, 1);
            const auto* look = bullet.Owner().Find("look")->GetComponent<Image>();
            const Vec size = look->Pic.Size().ScaledBy(look->Owner().Scale) / PixelsPerUnit;
            const float hitLength = 2 * bullet.GetComponent<Area>()->Radius;
            Pool::Release(bullet.Owner());  // the next attack reuses this object
            return std::pair(std::max(size.X, size.Y), hitLength);
        };
        const auto [normalLength, hitLength] = getDrawnLength(nullptr);
        constexpr float outlines = .1f;  // on both sides
        const float lengthForRival = getDrawnLength(rival).first;
        EXPECT_LE(lengthForRival, normalLength + outlines) << shot;
        EXPECT_GE(lengthForRival, std::min(normalLength, hitLength)) << shot;
        if (normalLength > 2 * hitLength) EXPECT_LT(lengthForRival, .7f * normalLength + outlines) << shot;
    }
}

TEST_F(ArenaFixture, WeaponsChangeTheirColorWithTheTeam) {
    rival->Owner().Position = player->Position() + Vec{2, 0};
    rival->SetOutKnife(20);
    rival->knifeOut->SetPartCount(1);
    const auto isWeaponRed = [this] {
        StepWorld();
        const Color color = rival->knifeOut->Owner().FindComponentsInChildren<Image>().at(0)->Pic.GetDominantColor();
        return color.R > 1.5f * std::max(color.G, color.B);
    };
    EXPECT_TRUE(isWeaponRed());
    BattleRules::GetCurrent().DisablesFriendlyFire = true;
    rival->Team = player->Team;
    EXPECT_FALSE(isWeaponRed()) << "the rival is an ally of the player";
    rival->Team = player->Team == TagTeam::Ally ? TagTeam::Enemy : TagTeam::Ally;
    EXPECT_TRUE(isWeaponRed());
}

TEST_F(ArenaFixture, RingsOfLightningAreRedForRivalsAndVisibleForAllies) {
    const auto spawnRing = [](Human* attacker) -> Object& {
        Object& ring = Pool::Spawn(*Template::Find("Storm/Ring"), World::GetScene());
        ShowAttacker(ring, attacker);
        return ring;
    };
    const auto getOpacity = [](const Object& ring) { return ring.Find("edge")->GetComponent<EffectVisual>()->Opacity; };
    Pool::Release(spawnRing(player));  // the rival's ring reuses this object

    Object& ringOfRival = spawnRing(rival);
    const Object& area = *ringOfRival.Find("rivalArea");
    EXPECT_TRUE(area.IsActive());
    EXPECT_EQ(area.GetComponent<Image>()->Pic.Name(), "Sign/LastingArea") << "must not stay blue";
    EXPECT_EQ(getOpacity(ringOfRival), 0);
    Pool::Release(ringOfRival);

    BattleRules::GetCurrent().DisablesFriendlyFire = true;
    rival->Team = player->Team;
    const Object& ringOfAlly = spawnRing(rival);
    EXPECT_FALSE(ringOfAlly.Find("rivalArea")->IsActive());
    EXPECT_GT(getOpacity(ringOfAlly), 0);
}

TEST_F(ArenaFixture, ShowsAttacksOfThePlayerInBlueOnlyAgainstRivals) {
    for (bool hasRival : {true, false}) {
        if (!hasRival) rival->Owner().Destroy();
        StepWorld();
        Overlap& blast = SpawnBlast(*Template::Find("Ability/Bang"), {0, 0}, {.Source = player});
        const Color tone = blast.Owner().Find("effect")->GetComponent<EffectVisual>()->Tone;
        EXPECT_EQ(tone.A > 0 && tone.B > tone.R, hasRival);
        Pool::Release(blast.Owner());  // the second attack reuses this object

        Bullet& bullet = Bullet::Spawn(*Template::Find("Max/Bullet"), {0, 0}, {.Source = player}, 1, 1);
        const Picture& shot = bullet.Owner().Find("look")->GetComponent<Image>()->Pic;
        EXPECT_EQ(shot.Name() == "Shot/Spark", !hasRival) << shot.Name();
        Pool::Release(bullet.Owner());
    }
}

TEST_F(BotTest, ExplosionsAndLightningAreSmallerWhileThereAreManyOfThem) {
    constexpr float widthInCrowd = .6f;
    struct {
        const char *Attack, *Part;
    } cases[] = {{"Ability/Bang", "effect"}, {"Lighting/Wide", "bolt"}};
    const auto wait = [] {
        for (int step = 0; step < 60; step++) StepWorld();
    };
    for (auto& testCase : cases) {
        const auto getNextWidth = [&testCase] {
            return SpawnBlast(*Template::Find(testCase.Attack), {0, 0}, {}).Owner().Find(testCase.Part)->Scale.X;
        };
        wait();
        for (float expectedWidth : {1.f, 1.f, 1.f, widthInCrowd, widthInCrowd})
            EXPECT_FLOAT_EQ(getNextWidth(), expectedWidth) << testCase.Attack;
        wait();
        EXPECT_FLOAT_EQ(getNextWidth(), 1) << testCase.Attack;

        int largeParts = 0;  // during an uninterrupted series of 1.5 seconds
        for (int part = 0; part < 30; part++) {
            for (int step = 0; step < 3; step++) StepWorld();
            largeParts += getNextWidth() == 1;
        }
        EXPECT_GT(largeParts, 3) << testCase.Attack;
        EXPECT_LT(largeParts, 15) << testCase.Attack;
    }
}

TEST_F(BotTest, PetsHurtOtherHeroes) {
    for (auto& petId : Base::Pet) {
        ResetScene();
        SpawnBot(0, {5, 0}, petId.Id);
        EXPECT_TRUE(HurtsOthers()) << petId.Id;
    }
}

TEST_F(BotTest, LearnsAllEvolutionsAndTheUltimate) {
    Bot& bot = SpawnBot(6, {0, 0});
    int abilityIndex = Constant::HeroAbilityMin + 6;
    for (int i = 0; i < 20; i++) bot.LearnRandomAbility({Constant::HeroAbilityMin + 1});
    EXPECT_TRUE(bot.GetUnlockedEvolutions(abilityIndex)[Ultimate]);
    EXPECT_EQ(bot.LearntAbilities.GetLevelEvolution(abilityIndex), Base::Ability[abilityIndex].Evolution.size() + 1);
    EXPECT_EQ(bot.LearntAbilities.GetLevelAbility(Constant::HeroAbilityMin + 1), 0) << "belongs to another hero";
}

TEST_F(BotTest, StopsWhileFrozenAndContinuesAfterwards) {
    Bot& bot = SpawnBot(0, {8, 0});
    StepWorld();
    bot.Freeze(1, ObjectTag::Enemy);
    for (int i = 0; i < 50; i++) StepWorld();
    EXPECT_NEAR(bot.Position().X, 8, .2f);
    for (int i = 0; i < 200; i++) StepWorld();
    EXPECT_LT(Distance(bot.Position(), {0, 0}), 3);
}

TEST_F(BotTest, FrozenBotsAndTheirPetsHurtNobody) {
    Bot& bot = SpawnBot(0, {5, 0}, Base::Pet.begin()->Id);
    bot.LearntAbilities.AcceptAbility(Constant::HeroAbilityMin);
    bot.Freeze(31, ObjectTag::Enemy);
    EXPECT_FALSE(HurtsOthers());
    EXPECT_TRUE(HurtsOthers()) << "after the freeze";
}
