/*
 * Gives the enemy tests an empty scene, one row of simple stats and recorders for what enemies do.
 * The constructor replaces the scene and reseeds the random generators, Spawn points an enemy at
 * the shared row, and Pass advances the simulation. Hits end up in a Target and deaths in
 * postedDeaths, where the tests read them. Tests that need other stats change the row before they
 * call Spawn.
 */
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

// A target at the origin, where enemies walk if there is no hero. Records all hits.
class Target : public Component, public IHit {
public:
    std::vector<double> HitTimes;
    float LostHealth = 0;
    bool IsDisabledByHit = false;  // disables the collider after the first hit
    void Hit(DamageData damage) override {
        HitTimes.push_back(Time::Now());
        LostHealth += damage.Value;
        // The collider sits on the "hit" child that MakeTarget adds, so the search has to go
        // through the children.
        if (IsDisabledByHit) Owner().FindComponentInChildren<Circle>()->SetEnabled(false);
    }
};

// Counts dropped items by type.
struct DropCounter : BattleRules {
    std::map<LootType, int> Dropped;
    void DropLoot(const LootData& loot, Point, const DropMotion&) override { Dropped[loot.Type]++; }
};

// Test fixture for enemies with simple values, without a hero.
class EnemyField : public testing::Test {
protected:
    EnemyField() {
        World::ReplaceScene("test");
        SeedRandomGenerators(7);
        LoadBattleTemplates();
        // The static runs this once per process, so table errors are reported only in the first
        // test that uses the fixture.
        static const bool loaded = [] {
            std::vector<FileError> errors = LoadContent("assets/tables");
            for (auto& error : errors) ADD_FAILURE() << error.ToText();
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
        deathSubscription = On::DieEnemy.Listen([this](const EnemyDieData& death) { postedDeaths.push_back(death); });
    }
    Enemy& Spawn(int id, Point position) {
        Enemy& enemy = *Pool::Spawn<Enemy>(*Template::Find("Prefabs/Enemy/" + std::to_string(id)), World::GetScene());
        row.Id = id;
        // Set comes after the row and the position are in place. The enemy keeps a pointer, so a
        // later Spawn also changes the Id that earlier enemies see.
        enemy.Entity = &row;
        enemy.Owner().SetWorldPosition(position);
        enemy.Set();
        return enemy;
    }
    Target& MakeTarget(ObjectTag tag = ObjectTag::Hero) {
        Object& object = World::GetScene().AddChild("target");
        auto& body = object.AddChild("hit").AddComponent<Circle>();
        body.Radius = .35f;  // radius of a hero
        body.Layer = LayerInt::HitHero;
        body.Tag = tag;
        return object.AddComponent<Target>();
    }
    void Pass(double seconds) {
        // Sixty steps make one second. Adding .5 rounds to the nearest step: .65 gives 39.
        for (int i = 0; i < int(seconds * 60 + .5); i++) StepWorld();
    }
    static DamageData MakeHit(float value) { return {.Agent = ObjectTag::Hero, .Value = value}; }

    EnemyEntity row;
    std::vector<EnemyDieData> postedDeaths;
    Subscription deathSubscription{On::DieEnemy, {}};
};
