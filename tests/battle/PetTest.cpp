/*
 * Runs pets beside a hero and checks their shots, special attacks, movement and removal. CreatePet
 * stores the pet as owned, replaces the scene and spawns the pet for a new hero, and AddTarget
 * adds an enemy collider whose Target component records what hits it. The tests then let game time
 * pass and compare the recorded damage with values computed from the pet tables. The saved pets
 * are global, so the fixture clears them before and after each test.
 */
#include "battle/pets/Pet.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include "content/Content.h"
#include "engine/Step.h"
#include "engine/base/RandomStream.h"
#include "engine/world/World.h"
#include "save/Tuning.h"
#include "save/player/Pets.h"
#include "tests/support/Templates.h"

namespace {
// Records the hits and the freezes that it receives.
class Target : public Component, public IHit {
public:
    std::map<int, int> Hits;  // number of hits by damage
    float Frozen = 0;
    // Damage is rounded to a whole number so that it can serve as a key and be compared with the
    // rounded expectations.
    void Hit(DamageData damage) override { Hits[int(std::lround(damage.Value))]++; }
    void Freeze(float duration, ObjectTag) override { Frozen = duration; }
};

class PetTest : public testing::Test {
protected:
    PetTest() {
        // The tables are loaded once per process, but the result is checked for every test, so a
        // failed load shows up in each of them.
        static const bool loaded = LoadContent("assets/tables").empty();
        EXPECT_TRUE(loaded);
        LoadBattleTemplates();
        // A fixed seed makes the random choices the same in every run.
        SeedRandomGenerators(7);
        Save::Pet.Dictionary.clear();
    }
    ~PetTest() override { Save::Pet.Dictionary.clear(); }

    // Creates a pet. Its hero has 100 damage and stands in the center.
    Pet& CreatePet(int id, int level = 0) {
        // The entry must exist before SpawnFor is called, which returns null for a pet that is not
        // owned.
        Save::Pet.Dictionary[id] = {.Id = id, .Level = level};
        World::ReplaceScene("pets");
        hero = &World::GetScene().AddChild("hero").AddComponent<Hero>();
        hero->IsPlayer = true;
        hero->Hp = hero->MaxHp = hero->Dmg.Base = 100;
        return *Pet::SpawnFor(*hero, id);
    }
    static Target& AddTarget(Point position, float radius) {
        Object& o = World::GetScene().AddChild("prey");
        o.Position = position;
        auto& body = o.AddComponent<Circle>();
        body.Radius = radius;
        body.Layer = LayerInt::HitEnemy;
        body.Tag = ObjectTag::Enemy;
        return o.AddComponent<Target>();
    }
    static void Pass(double seconds) {
        // Adding .5 rounds to the nearest step, so that a product such as 5.9999 gives 6 steps
        // instead of 5.
        for (int i = 0; i < int(seconds * 60 + .5); i++) StepWorld();
    }

    Hero* hero = nullptr;
};
}  // namespace

TEST_F(PetTest, AllPetsShootAndUseTheirSpecialAttack) {
    for (auto& row : Base::Pet) {
        SCOPED_TRACE(fmt::format("pet {}", row.Id));
        CreatePet(row.Id, 2);
        Target& target = AddTarget({}, 9);  // large enough for all projectiles to hit
        // The factor 2 is the level passed to CreatePet. With a base of 20 and 5 per level, a shot
        // does 30 damage, because the hero's damage of 100 makes percentages equal to points. A
        // PerDmgSkill of 3 would give 90 for the special attack.
        float percent = row.BaseStat(Stat::Dmg) + 2 * row.PerLevelUpStat(Stat::Dmg);
        int shotDamage = int(std::lround(percent)), specialDamage = int(std::lround(percent * row.PerDmgSkill));

        Pass(row.DelayAttack);
        EXPECT_EQ(target.Hits, (std::map<int, int>{{shotDamage, 1}}));
        // Continues until .1 seconds before the special attack is due. Until then, all hits must
        // have the same damage.
        Pass(row.DelaySkill - row.DelayAttack - .1);
        EXPECT_EQ(target.Hits.size(), 1u) << "the special attack is not ready yet";
        Pass(2.5);
        EXPECT_GE(target.Hits[specialDamage], 1);
        EXPECT_EQ(target.Frozen, row.Id == 1 ? Tuning().TimeIceMeteoriteBlueDragon : 0);
    }
}

TEST_F(PetTest, FollowsItsHeroAndDoesNotAttackWhileTheHeroIsDead) {
    Pet& pet = CreatePet(0);
    Point initialPosition = pet.Owner().WorldPosition();
    Pass(1);
    EXPECT_EQ(pet.Owner().WorldPosition(), initialPosition) << "the hero is near enough";
    hero->Owner().Position = {30, 0};
    Pass(1);
    // The pet has moved for one second, so the distance covered equals its speed.
    EXPECT_NEAR(Distance(pet.Owner().WorldPosition(), initialPosition), pet.SpeedMove, .2)
        << "the pet moves at its own speed";
    Pass(6);
    EXPECT_NEAR(Distance(pet.Owner().WorldPosition(), hero->Position()), pet.Radius, .1)
        << "the pet stops at the maximum distance";

    hero->Hp = 0;
    // The target stands right at the hero, so the missing hits can only come from the hero's state
    // and not from the distance.
    Target& target = AddTarget({30, 0}, 2);
    Pass(3);
    EXPECT_TRUE(target.Hits.empty());
    hero->Hp = 1;
    Pass(3);
    EXPECT_FALSE(target.Hits.empty());
}

TEST_F(PetTest, FinishesASpecialAttackDuringAPauseAndWithoutATarget) {
    for (int id : {0, 1}) {
        Pet& pet = CreatePet(id);
        Target& firstTarget = AddTarget({1, 0}, .3f);
        while (pet.sa->GetAnimationName() != "Skill") StepWorld();
        // The target disappears after the animation has begun, so the attack has to go on without
        // it.
        firstTarget.Owner().SetActive(false);
        ScopedHold pause = hero->PauseRoutines();
        size_t countBefore = World::GetScene().Children().size(), maxCount = 0;
        for (int step = 0; step < 60; step++) {
            StepWorld();
            // What the attack spawns may be gone again before the second is over, so the highest
            // number of scene objects is kept instead of the last one.
            maxCount = std::max(maxCount, World::GetScene().Children().size());
        }
        EXPECT_GT(maxCount, countBefore) << "pet " << id;
    }
}

TEST_F(PetTest, ReaperSendsAShadowToEachNearbyTarget) {
    CreatePet(4);
    Pass(Base::Pet[4].DelaySkill - .1);  // the targets appear when the special attack is almost ready
    std::vector<Target*> targets{&AddTarget({4, 0}, .3f), &AddTarget({-4, 0}, .3f), &AddTarget({0, 20}, .3f)};
    Pass(2);
    int specialDamage = int(std::lround(Base::Pet[4].BaseStat(Stat::Dmg) * Base::Pet[4].PerDmgSkill));
    // The pet has level 0, so the expected damage has no part per level. Exactly one hit means
    // that two shadows do not pick the same target.
    EXPECT_EQ(targets[0]->Hits[specialDamage], 1);
    EXPECT_EQ(targets[1]->Hits[specialDamage], 1);
    EXPECT_TRUE(targets[2]->Hits.empty());
}

TEST_F(PetTest, ReaperSkipsTheAttackIfItsTargetIsGone) {
    Pet& pet = CreatePet(4);
    Target& firstTarget = AddTarget({1, 0}, .3f);
    while (pet.sa->GetAnimationName() != "Teleport_Atk") StepWorld();
    firstTarget.Owner().SetActive(false);
    while (pet.sa->GetAnimationName() == "Teleport_Atk") StepWorld();
    // The target vanished during the teleport, so the pet must not go on to the attack itself. The
    // second target then shows that it is still able to attack.
    EXPECT_NE(pet.sa->GetAnimationName(), "Attack");
    Target& secondTarget = AddTarget({-1, 0}, .3f);
    Pass(Base::Pet[4].DelayAttack + 1.5);
    EXPECT_FALSE(secondTarget.Hits.empty());
}

TEST_F(PetTest, SpawnsOnlyOwnedPetsAndRemovesThemWithTheirHero) {
    // The reference turns false once the pet is gone, so it can still be tested after the hero has
    // been destroyed.
    Ref<Pet> pet = CreatePet(0);
    EXPECT_EQ(Pet::SpawnFor(*hero, -1), nullptr);
    EXPECT_EQ(Pet::SpawnFor(*hero, 1), nullptr);
    Pass(.2);
    hero->Owner().Destroy();
    Pass(.1);
    EXPECT_FALSE(pet);
}
