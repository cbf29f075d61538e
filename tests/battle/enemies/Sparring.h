#pragma once
#include <gtest/gtest.h>

#include <algorithm>

#include "battle/fight/BattleRules.h"
#include "battle/fight/Factory.h"
#include "battle/fighters/Player.h"
#include "content/Content.h"
#include "engine/Step.h"
#include "engine/base/RandomStream.h"
#include "engine/base/Time.h"
#include "engine/view/Camera.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Events.h"
#include "save/Tuning.h"
#include "tests/support/Templates.h"

// Receives and records all hits on the hero.
struct HeroTarget : Component, IHit {
    std::vector<float> Hits;
    bool IsRooted = false;
    float Immunity = 0;  // seconds of immunity after a direct hit
    void Hit(DamageData damage) override {
        if (Time::Now() < immuneUntil) return;
        if (damage.IsDirect) immuneUntil = Time::Now() + Immunity;
        Hits.push_back(damage.Value);
    }
    void AddSlow(const SlowData& slow) override { IsRooted |= slow.Percent >= 1; }
    // Returns the number of hits with this damage.
    int Took(float damage) const {
        return int(std::ranges::count_if(Hits, [&](float hit) { return std::abs(hit - damage) < .001f; }));
    }

private:
    double immuneUntil = 0;
};

// Records dropped items.
struct DropRecorder : BattleRules {
    std::vector<LootData> Dropped;
    void DropLoot(const LootData& loot, Point, const DropMotion&) override { Dropped.push_back(loot); }
};

// Test fixture for enemies with their real values. The hero does not attack, and the test sets the hero's position.
class Sparring : public testing::Test {
protected:
    explicit Sparring(int seed = 7) {
        World::ReplaceScene("test");
        SeedRandomGenerators(seed);
        LoadBattleTemplates();
        static const std::vector<FileError> errors = LoadContent("assets/tables");
        for (auto& error : errors) ADD_FAILURE() << error.ToText();

        rules = &World::GetScene().AddChild("rules").AddComponent<DropRecorder>();
        rules->DropsLoot = false;
        factory = &World::GetScene().AddChild("factory").AddComponent<Factory>();
        factory->posEnemy = &factory->Owner();
        hero = &World::GetScene().AddChild("hero");
        auto& player = hero->AddComponent<Player>();
        player.SetEnabled(false);
        player.Dmg.Base = heroDamage;
        Object& hit = hero->AddChild("hit");
        skin = &hit.AddComponent<HeroTarget>();
        auto& body = hit.AddComponent<Circle>();
        body.Radius = .35f;
        body.Layer = LayerInt::HitHero;
        body.Tag = ObjectTag::Hero;
        hit.SetActive(false);  // colliders are sorted by layer when they are enabled
        hit.SetActive(true);
        auto& camera = World::GetScene().AddChild("camera").AddComponent<Camera>();
        camera.Size = 16;  // as in a boss battle
        camera.Follow(*hero);
    }
    ~Sparring() override { World::ReplaceScene("test"); }

    Enemy& Spawn(int id, Point position) { return *factory->SpawnEnemy(id, position); }
    // Advances the simulation until the condition is true. Returns false after `seconds`.
    static bool Within(double seconds, const std::function<bool()>& condition) {
        for (double end = Time::Now() + seconds; Time::Now() < end; StepWorld())
            if (condition()) return true;
        return false;
    }
    static void Pass(double seconds) {
        Within(seconds, [] { return false; });
    }
    static bool WaitForAnimation(Enemy& enemy, std::string_view animation, double seconds = 60) {
        return Within(seconds, [&] { return enemy.sa->GetAnimationName() == animation; });
    }
    // Returns all active objects with this template or, if there is none, with this name.
    static std::vector<Object*> All(const std::string& name) {
        const Template* source = Template::Find(name);
        std::vector<Object*> objects;
        World::GetScene().ForEachInSubtree([&](Object& object) {
            if (object.IsActive() && (source ? object.SourceTemplate == source : object.Name == name))
                objects.push_back(&object);
        });
        return objects;
    }

    static constexpr float heroDamage = 55;
    GameConfig& tuning = const_cast<GameConfig&>(Tuning());  // changed values only apply to the current test
    DropRecorder* rules;
    Factory* factory;
    Object* hero;
    HeroTarget* skin;
};

// Tests with random fights run with eight seeds. Only the first seed runs with sanitizers.
inline const auto firstSeed = testing::Values(1);
inline const auto otherSeeds = testing::Range(2, 9);

// A skill and a random seed as test parameters.
template <class Skill>
using WithSeed = std::tuple<Skill, int>;
template <class Skill>
std::string NameWithSeed(const testing::TestParamInfo<WithSeed<Skill>>& test) {
    auto& [skill, seed] = test.param;
    return skill.Name + "_" + std::to_string(seed);
}
