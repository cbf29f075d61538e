#pragma once
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "battle/abilities/ApplyAbility.h"
#include "battle/fighters/Hero.h"
#include "content/Content.h"
#include "engine/Step.h"
#include "engine/base/Time.h"
#include "engine/view/Camera.h"
#include "engine/world/World.h"
#include "tests/support/AddEvolutions.h"
#include "tests/support/Templates.h"

// A hero with simple stats that can learn abilities.
class LearningHero : public Hero {
public:
    LearningHero() {
        Entity = &row;
        row.SpeedMove = 4;
    }

private:
    void LoadStats() override {
        MaxHp = Hp = 100;
        Dmg.Base = 10;
        SpeedMove.Base = 4;
        RateCrit = 0;
    }
    HeroEntity row;
};

// A target that records everything that happens to it.
class RecordingTarget : public Component, public IHit {
public:
    // Returns the damage values with the number of hits, followed by other effects, for example "5 x2, 10 x1, burn".
    std::string GetEffects() const {
        std::string text;
        for (auto& [damage, times] : hits) text += fmt::format("{:g} x{}, ", damage, times.size());
        for (auto& status : statuses) text += status + ", ";
        return text.substr(0, text.size() - std::min<size_t>(text.size(), 2));
    }
    // Returns the times of all hits with this damage.
    const std::vector<double>& GetHitTimes(float damage) { return hits[damage]; }
    void Hit(DamageData damage) override {
        hits[std::round(damage.GetRealValueDmg() * 10) / 10].push_back(Time::Now());
    }
    void Freeze(float, ObjectTag) override { statuses.insert("freeze"); }
    void Stun(float) override { statuses.insert("stun"); }
    void Burn(float, Human*) override { statuses.insert("burn"); }
    void AddSlow(const SlowData&) override { statuses.insert("slow"); }
    void ExplosionForce(const ExplosionForceData&) override { statuses.insert("push"); }

private:
    std::map<float, std::vector<double>> hits;
    std::set<std::string> statuses;
};

// Records the damage of each activation.
class TestCycle : public RepeatingAbility {
public:
    std::vector<float> Damages;

private:
    Routine Activate(Evolutions) override {
        Damages.push_back(GetBaseDmg());
        co_return;
    }
};

// Base class for tests of abilities. Provides a hero and targets.
class AbilityFixture : public testing::Test {
protected:
    AbilityFixture() {
        LoadBattleTemplates();
        static const bool loaded = [] {
            std::vector<FileError> errors = LoadContent("assets/tables");
            Template::Load(ParseMarkup("Test/RecordingTarget  RecordingTarget Circle .5 layer=HitHero tag=Hero\n"
                                       "Test/LearningHero  LearningHero ApplyAbility\n"
                                       "  posWisp\n"
                                       "  knifeIn Knife prbNet=Hero/Blade\n"
                                       "  knifeOut Knife prbNet=Hero/Blade\n"
                                       "  content\n"
                                       "    sa Puppet\n"
                                       "  clHit Circle .4 layer=HitHero tag=Hero\n"
                                       "Prefabs/Apply/IceBomb  TestCycle\n",
                                       "test.txt", errors),
                           false, errors);
            for (auto& error : errors) ADD_FAILURE() << error.ToText();
            return true;
        }();
        (void)loaded;
        Begin();
    }
    ~AbilityFixture() { World::ReplaceScene("empty"); }
    void Begin() {
        World::ReplaceScene("abilities");
        World::GetScene().AddChild("camera").AddComponent<Camera>();
        hero = Template::Find("Test/LearningHero")->Instantiate(World::GetScene()).GetComponent<LearningHero>();
        hero->Set();
        abilities = hero->GetComponent<ApplyAbility>();
    }
    // Adds an ability with the evolutions in `branches`. The ability has simple values that do not depend on the game's
    // balancing.
    AbstractAbility& Learn(AbilityType type, const std::string& branches = "") {
        hero->LearntAbilities = {};
        AddEvolutions(hero->LearntAbilities, type, branches);
        static std::map<AbilityType, AbilityEntity> rows;
        AbilityEntity& row = rows[type] = *Base::Ability.Find(int(type));
        row.Base = {{AbilityUp::Dmg, 1},      {AbilityUp::Number, 2}, {AbilityUp::Size, 1},
                    {AbilityUp::Cooldown, 5}, {AbilityUp::Hp, .5f},   {AbilityUp::Duration, 3},
                    {AbilityUp::Distance, 4}, {AbilityUp::Freeze, 1}, {AbilityUp::Shield, .3f}};
        abilities->AddOrLevelUpAbility(row);
        return *abilities->FindAbility(type);
    }
    RecordingTarget& AddTarget(Point position) {
        auto& target =
            *Template::Find("Test/RecordingTarget")->Instantiate(World::GetScene()).GetComponent<RecordingTarget>();
        target.Owner().Position = position;
        return target;
    }
    void Pass(double seconds) {
        for (int i = 0; i < int(seconds * 60 + .5); i++) StepWorld();
    }

    LearningHero* hero;
    ApplyAbility* abilities;
};
