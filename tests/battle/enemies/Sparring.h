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

// Takes what is done to the hero, and notes it.
struct NotedBlows : Component, IHit {
    std::vector<float> Blows;
    bool IsRooted = false;
    float Immunity = 0;  // seconds in which nothing reaches him after a direct blow
    void Hit(DamageData damage) override {
        if (Time::Now() < immuneUntil) return;
        if (damage.IsDirect) immuneUntil = Time::Now() + Immunity;
        Blows.push_back(damage.Value);
    }
    void AddSlow(const SlowData& slow) override { IsRooted |= slow.Percent >= 1; }
    // How many blows of that strength it took.
    int Took(float value) const {
        return int(std::ranges::count_if(Blows, [&](float blow) { return std::abs(blow - value) < .001f; }));
    }

private:
    double immuneUntil = 0;
};

// Notes what falls to the ground.
struct NotedDrops : BattleRules {
    std::vector<LootData> Dropped;
    void DropLoot(const LootData& loot, Point, const DropMotion&) override { Dropped.push_back(loot); }
};

// Enemies with their real rows, templates and tuning against a hero who does not strike back and goes where he is put.
class Sparring : public testing::Test {
protected:
    explicit Sparring(int seed = 7) {
        World::ReplaceScene("test");
        SeedRandom(seed);
        LoadBattleTemplates();
        static const std::vector<FileError> faults = LoadContent("assets/tables");
        for (auto& f : faults) ADD_FAILURE() << f.ToText();

        rules = &World::GetScene().AddChild("rules").Add<NotedDrops>();
        rules->DropsLoot = false;
        factory = &World::GetScene().AddChild("factory").Add<Factory>();
        factory->posEnemy = &factory->Owner();
        hero = &World::GetScene().AddChild("hero");
        auto& player = hero->Add<Player>();
        player.SetEnabled(false);
        player.Dmg.Base = heroDmg;
        Object& hit = hero->AddChild("hit");
        skin = &hit.Add<NotedBlows>();
        auto& body = hit.Add<Circle>();
        body.Radius = .35f;
        body.Layer = LayerInt::HitHero;
        body.Tag = ObjectTag::Hero;
        hit.SetActive(false);  // a collider takes its layer as it is switched on
        hit.SetActive(true);
        auto& camera = World::GetScene().AddChild("camera").Add<Camera>();
        camera.Size = 16;  // while a boss is there
        camera.Follow(*hero);
    }
    ~Sparring() override { World::ReplaceScene("test"); }

    Enemy& Spawn(int id, Point where) { return *factory->SpawnEnemy(id, where); }
    // Steps until it is so, and tells whether that was within the time.
    static bool Within(double seconds, const std::function<bool()>& isSo) {
        for (double end = Time::Now() + seconds; Time::Now() < end; StepWorld())
            if (isSo()) return true;
        return false;
    }
    static void Pass(double seconds) {
        Within(seconds, [] { return false; });
    }
    static bool Begins(Enemy& who, std::string_view move, double seconds = 60) {
        return Within(seconds, [&] { return who.sa->GetMove() == move; });
    }
    // All that is switched on and was made from the template of that name, or is a part of that name.
    static std::vector<Object*> All(const std::string& name) {
        const Template* source = Template::Find(name);
        std::vector<Object*> found;
        World::GetScene().ForEach([&](Object& o) {
            if (o.IsActive() && (source ? o.Source == source : o.Name == name)) found.push_back(&o);
        });
        return found;
    }

    static constexpr float heroDmg = 55;
    GameConfig& tuning = const_cast<GameConfig&>(Tuning());  // for this test alone
    NotedDrops* rules;
    Factory* factory;
    Object* hero;
    NotedBlows* skin;
};

// Fights hold whatever chance does: they are played with eight seeds, and with the first under the sanitizers.
inline const auto firstSeed = testing::Values(1);
inline const auto otherSeeds = testing::Range(2, 9);

// One of many skills, with a seed.
template <class Skill>
using WithSeed = std::tuple<Skill, int>;
template <class Skill>
std::string NameWithSeed(const testing::TestParamInfo<WithSeed<Skill>>& test) {
    auto& [skill, seed] = test.param;
    return skill.Name + "_" + std::to_string(seed);
}
