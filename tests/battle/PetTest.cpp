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
// Remembers all that befell it.
class Prey : public Component, public IHit {
public:
    std::map<int, int> Hits;  // how often it took each damage
    float Frozen = 0;
    void Hit(DamageData damage) override { Hits[int(std::lround(damage.Value))]++; }
    void Freeze(float duration, ObjectTag) override { Frozen = duration; }
};

class PetTest : public testing::Test {
protected:
    PetTest() {
        static const bool loaded = LoadContent("assets/tables").empty();
        EXPECT_TRUE(loaded);
        LoadBattleTemplates();
        SeedRandom(7);
        Save::Pet.Dictionary.clear();
    }
    ~PetTest() override { Save::Pet.Dictionary.clear(); }

    // Its hero does 100 damage and stands in the middle.
    Pet& Bring(int id, int level = 0) {
        Save::Pet.Dictionary[id] = {.Id = id, .Level = level};
        World::ReplaceScene("pets");
        hero = &World::GetScene().AddChild("hero").Add<Hero>();
        hero->IsPlayer = true;
        hero->Hp = hero->MaxHp = hero->Dmg.Base = 100;
        return *Pet::SpawnFor(*hero, id);
    }
    static Prey& Put(Point where, float radius) {
        Object& o = World::GetScene().AddChild("prey");
        o.Position = where;
        auto& body = o.Add<Circle>();
        body.Radius = radius;
        body.Layer = LayerInt::HitEnemy;
        body.Tag = ObjectTag::Enemy;
        return o.Add<Prey>();
    }
    static void Pass(double seconds) {
        for (int i = 0; i < int(seconds * 60 + .5); i++) StepWorld();
    }

    Hero* hero = nullptr;
};
}  // namespace

TEST_F(PetTest, EachShootsAndHasItsTrick) {
    for (auto& row : Base::Pet) {
        SCOPED_TRACE(fmt::format("pet {}", row.Id));
        Bring(row.Id, 2);
        Prey& prey = Put({}, 9);  // nothing misses it
        float percent = row.BaseStat(Stat::Dmg) + 2 * row.PerLevelUpStat(Stat::Dmg);
        int shot = int(std::lround(percent)), trick = int(std::lround(percent * row.PerDmgSkill));

        Pass(row.DelayAttack);
        EXPECT_EQ(prey.Hits, (std::map<int, int>{{shot, 1}}));
        Pass(row.DelaySkill - row.DelayAttack - .1);
        EXPECT_EQ(prey.Hits.size(), 1u) << "the trick comes later";
        Pass(2.5);
        EXPECT_GE(prey.Hits[trick], 1);
        EXPECT_EQ(prey.Frozen, row.Id == 1 ? Tuning().TimeIceMeteoriteBlueDragon : 0);
    }
}

TEST_F(PetTest, StaysNearItsHeroAndRestsWithHim) {
    Pet& pet = Bring(0);
    Point first = pet.Owner().WorldPosition();
    Pass(1);
    EXPECT_EQ(pet.Owner().WorldPosition(), first) << "near enough";
    hero->Owner().Position = {30, 0};
    Pass(1);
    EXPECT_NEAR(Distance(pet.Owner().WorldPosition(), first), pet.SpeedMove, .2) << "at its own pace";
    Pass(6);
    EXPECT_NEAR(Distance(pet.Owner().WorldPosition(), hero->Position()), pet.Radius, .1) << "no nearer than it must";

    hero->Hp = 0;
    Prey& prey = Put({30, 0}, 2);
    Pass(3);
    EXPECT_TRUE(prey.Hits.empty());
    hero->Hp = 1;
    Pass(3);
    EXPECT_FALSE(prey.Hits.empty());
}

TEST_F(PetTest, ATrickThatHasBegunIsDoneThoughItsTargetIsGoneAndTheBattlePauses) {
    for (int id : {0, 1}) {
        Pet& pet = Bring(id);
        Prey& first = Put({1, 0}, .3f);
        while (pet.sa->GetMove() != "Skill") StepWorld();
        first.Owner().SetActive(false);
        Hold pause = hero->PauseRoutines();
        size_t before = World::GetScene().Children().size(), most = 0;
        for (int step = 0; step < 60; step++) {
            StepWorld();
            most = std::max(most, World::GetScene().Children().size());
        }
        EXPECT_GT(most, before) << "pet " << id;
    }
}

TEST_F(PetTest, AShadowComesForEachWhoIsNear) {
    Bring(4);
    Pass(Base::Pet[4].DelaySkill - .1);  // he sees nobody until then
    std::vector<Prey*> prey{&Put({4, 0}, .3f), &Put({-4, 0}, .3f), &Put({0, 20}, .3f)};
    Pass(2);
    int trick = int(std::lround(Base::Pet[4].BaseStat(Stat::Dmg) * Base::Pet[4].PerDmgSkill));
    EXPECT_EQ(prey[0]->Hits[trick], 1);
    EXPECT_EQ(prey[1]->Hits[trick], 1);
    EXPECT_TRUE(prey[2]->Hits.empty());
}

TEST_F(PetTest, TheReaperCutsNoAirAndGoesOnWhenHisTargetIsGone) {
    Pet& pet = Bring(4);
    Prey& first = Put({1, 0}, .3f);
    while (pet.sa->GetMove() != "Teleport_Atk") StepWorld();
    first.Owner().SetActive(false);
    while (pet.sa->GetMove() == "Teleport_Atk") StepWorld();
    EXPECT_NE(pet.sa->GetMove(), "Attack");
    Prey& second = Put({-1, 0}, .3f);
    Pass(Base::Pet[4].DelayAttack + 1.5);
    EXPECT_FALSE(second.Hits.empty());
}

TEST_F(PetTest, OnlyThoseComeThatThePlayerHasAndTheyLeaveWithTheirHero) {
    Ref<Pet> pet = Bring(0);
    EXPECT_EQ(Pet::SpawnFor(*hero, -1), nullptr);
    EXPECT_EQ(Pet::SpawnFor(*hero, 1), nullptr);
    Pass(.2);
    hero->Owner().Destroy();
    Pass(.1);
    EXPECT_FALSE(pet);
}
