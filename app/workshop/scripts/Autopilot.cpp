#include <set>

#include "battle/campaign/TelePort.h"
#include "battle/enemies/AlertSkill.h"
#include "battle/enemies/TNT.h"
#include "battle/fight/Factory.h"
#include "battle/fighters/Player.h"
#include "battle/map/MapEdges.h"
#include "battle/map/Pickup.h"
#include "engine/base/Time.h"
#include "engine/script/Names.h"
#include "engine/script/Script.h"
#include "engine/world/World.h"
#include "ui/battle/choice/UIAbilityItem.h"

namespace {
// Plays like somebody fair: keeps away from what bites, collects what lies around, takes cards and prizes, says yes.
class Autopilot : public Component {
public:
    bool IsStraight = false;  // he holds one direction while anybody is after him

    void Start() { Run(Tapping(), {}, Segment::Real); }

protected:
    void Update() override {
        Player* player = Player::S();
        if (!player) return;
        if (Time::Frame() % StepsPerThought == 0 && !Time::Stopped()) way = Way(*player);
        Script::Steer(way);
    }
    void OnDisable() override { Script::Steer({}); }

private:
    static constexpr int StepsPerThought = 4;

    Routine Tapping() {
        // What a player presses on each panel, the most wanted first.
        static const char* buttons[] = {"btnTap2Play", "objBtnChoose#1", "objBtnContinue",   "objTap2Continue",
                                        "btnWatch",    "spinButton",     "tapToContinueBtn", "tap2ContinueBtn",
                                        "btnNoThank",  "btnOk",          "buttonYes",        "continueButton",
                                        "btnStart"};
        for (;;) {
            co_await Seconds(.4);
            if (!IsEnabled()) continue;
            std::set<std::string> seen = NamesOnScreen();
            if (seen.contains("objBtnGet") && Script::Press(Card())) continue;
            for (std::string button : buttons)
                if (seen.contains(button.substr(0, button.find('#'))) && Script::Press(button)) break;
        }
    }

    // Looking for a name goes through the whole scene, swarm and all; he tries only what he sees.
    static std::set<std::string> NamesOnScreen() {
        std::set<std::string> names;
        for (const SeenBox& box : Screens::See()) names.insert(box.What->Owner().Name);
        return names;
    }

    // An attack, if there is one to be had.
    static std::string Card() {
        int number = 0;
        for (auto* card : World::Scene().AllBelow<UIAbilityItem>()) {
            if (!card->objBtnGet->IsActive()) continue;
            number++;
            if (card->Entity && card->Entity->Style == AbilityStyle::Attack)
                return "objBtnGet#" + std::to_string(number);
        }
        return "objBtnGet#1";
    }

    // The way that leads best to what he wants without running into anybody, rather on than back.
    Direction Way(const Player& player) const {
        constexpr float ahead = 1.5f, blocked = 1000;
        Point here = player.Position();
        std::vector<Enemy*> enemies = Factory::S()->Living();
        if (IsStraight && !enemies.empty()) return Direction(Vec{.3f, 1});
        Aim aim = WhatNext(here, enemies);
        std::vector<Shape> warned = Warned();
        Direction best;
        float least = std::numeric_limits<float>::max();
        for (int degrees = 0; degrees < 360; degrees += 20) {
            Direction next = Direction::FromDegrees(float(degrees));
            float cost = std::abs(Distance(here + next * ahead, aim.Where) - aim.Apart) - .5f * Dot(next, way);
            cost += 2 * Distance(here + next * ahead, MapEdges::Within(here + next * ahead, 1));
            bool isBlocked = !Physics::Find(Shape::Circle(here + next * .5f, .3f), Obstacles).empty();
            if (isBlocked) cost += blocked;  // no enemy stands in a house, but he would be stuck before it
            for (const Enemy* enemy : enemies) cost += Danger(*enemy, here, next * ahead);
            for (const Shape& place : warned) cost += Danger(place, here, next * ahead);
            if (cost < least) {
                least = cost;
                best = next;
            }
        }
        return best;
    }

    // How close a step leads past an enemy, its end more than its way.
    static float Danger(const Enemy& enemy, Point from, Vec step) {
        float room = 1.1f + (enemy.touch ? enemy.touch->Radius : 0), danger = 0;
        for (float part : {.3f, .65f, 1.f})
            danger += std::max(0.f, room - Distance(from + step * part, enemy.Position())) * 4;
        return danger;
    }

    // How far a step leads into a place that is struck.
    static float Danger(const Shape& place, Point from, Vec step) {
        float danger = 0;
        for (float part : {.5f, 1.f})
            if (place.Touches(Shape::Circle(from + step * part, .45f))) danger += 3;
        return danger;
    }

    // Where something of a boss strikes, or is seen to come.
    static std::vector<Shape> Warned() {
        std::vector<Shape> all;
        if (Factory::S()->CountLiving(MonsterRarity::Boss) == 0) return all;
        for (auto* strike : World::Scene().AllBelow<Overlap>()) {
            auto* enemy = strike->Owner().GetAbove<Enemy>();
            bool isBite = enemy && enemy->attack == strike;
            if (strike->IsLive() && strike->Agent == ObjectTag::Enemy && !isBite) all.push_back(strike->Outline());
        }
        for (auto* charge : World::Scene().AllBelow<TNT>())
            if (charge->IsLive() && charge->Agent == ObjectTag::Enemy) all.push_back(ShapeAt(charge->Owner(), 1.4f));
        for (auto* strip : World::Scene().AllBelow<AlertSkill>())
            if (strip->IsLive()) all.push_back(strip->Outline());
        return all;
    }

    struct Aim {
        Point Where;
        float Apart = 0;  // how near he wants to be
    };
    // The portal, a boss or an elite, what lies around, or somebody to shoot at.
    static Aim WhatNext(Point here, const std::vector<Enemy*>& enemies) {
        auto& lying = Pickups::S()->Lying();
        auto* portal = enemies.empty() ? World::Find<TelePort>() : nullptr;
        constexpr float worthADetour = 3;
        bool isLootNear = std::ranges::any_of(lying, [&](Pickup* one) {
            return !one->Exp && Distance(one->Owner().WorldPosition(), here) < worthADetour;
        });
        if (portal && portal->IsLive() && !isLootNear) return {portal->Owner().WorldPosition()};
        auto nearest = [&](auto& all) {
            return std::ranges::min_element(all, {},
                                            [&](auto* one) { return SqrDistance(one->Owner().WorldPosition(), here); });
        };
        for (Enemy* enemy : enemies)
            if (enemy->Entity->Rarity != MonsterRarity::Normal) return {enemy->Position(), 3.5f};
        if (!lying.empty()) return {(*nearest(lying))->Owner().WorldPosition()};
        for (Hero* hero : Hero::All())
            if (hero->IsTitan && !hero->IsPlayer) return {hero->Position(), 4.5f};
        if (Hero* rival = Hero::NearestTo(here, enemies.empty() ? 100 : 6, Player::S())) return {rival->Position(), 3};
        if (!enemies.empty()) return {(*nearest(enemies))->Position(), 3};
        return {here};
    }

    Direction way;
};
COMPONENT(Autopilot)

void Switch(ScriptWords& words) {
    std::string how = words.Text();
    auto* pilot = World::Find<Autopilot>();
    if (!pilot) {
        pilot = &World::Kept().AddChild("Autopilot").Add<Autopilot>();
        pilot->Start();
    }
    pilot->IsStraight = how == "straight";
    pilot->SetEnabled(how != "off");
}
const ScriptCommand autopilot("autopilot on|off|straight",
                              "steers, or holds one direction; takes cards and prizes, goes on and says yes", Switch);
}  // namespace
