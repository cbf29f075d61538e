#pragma once
#include <gtest/gtest.h>

#include "battle/enemies/Enemy.h"
#include "battle/fight/BattleRules.h"
#include "content/Content.h"
#include "engine/Step.h"
#include "engine/base/RandomStream.h"
#include "engine/base/Time.h"
#include "engine/world/Pool.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"
#include "framework/Events.h"
#include "save/Tuning.h"
#include "tests/support/Templates.h"

// Stands at the origin, where enemies go while nobody plays, and notes when it was hit.
class Target : public Component, public IHit {
public:
    std::vector<double> When;
    float Lost = 0;
    bool FallsAtOnce = false;  // and can't be touched from then on
    void Hit(DamageData damage) override {
        When.push_back(Time::Now());
        Lost += damage.Value;
        if (FallsAtOnce) Owner().FindInChildren<Circle>()->SetEnabled(false);
    }
};

// Notes what falls to the ground.
struct Notes : BattleRules {
    std::map<LootType, int> Dropped;
    void DropLoot(const LootData& loot, Point, const DropMotion&) override { Dropped[loot.Type]++; }
};

// Enemies with round numbers, on a field where nobody plays.
class EnemyField : public testing::Test {
protected:
    EnemyField() {
        World::ReplaceScene("test");
        SeedRandom(7);
        LoadBattleTemplates();
        static const bool loaded = [] {
            std::vector<FileError> faults = LoadContent("assets/tables");
            for (auto& f : faults) ADD_FAILURE() << f.ToText();
            return true;
        }();
        (void)loaded;
        row.Hp = 100;
        row.Dmg = 10;
        row.SpeedMove = 2;
        row.BodyDamage = 3;
        row.RangeAttack = 1;
        row.DelayAttack = 1;
        row.Exp = 5;
        deaths = On::DieEnemy.Listen([this](const EnemyDieData& d) { died.push_back(d); });
    }
    Enemy& Spawn(int id, Point where) {
        Enemy& enemy = *Pool::Spawn<Enemy>(*Template::Find("Prefabs/Enemy/" + std::to_string(id)), World::GetScene());
        row.Id = id;
        enemy.Entity = &row;
        enemy.Owner().SetWorldPosition(where);
        enemy.Set();
        return enemy;
    }
    Target& MakeTarget(ObjectTag tag = ObjectTag::Hero) {
        Object& o = World::GetScene().AddChild("target");
        auto& body = o.AddChild("hit").Add<Circle>();
        body.Radius = .35f;  // a hero's
        body.Layer = LayerInt::HitHero;
        body.Tag = tag;
        return o.Add<Target>();
    }
    void Pass(double seconds) {
        for (int i = 0; i < int(seconds * 60 + .5); i++) StepWorld();
    }
    static DamageData Blow(float value) { return {.Agent = ObjectTag::Hero, .Value = value}; }

    EnemyEntity row;
    std::vector<EnemyDieData> died;
    Subscription deaths{On::DieEnemy, {}};
};
