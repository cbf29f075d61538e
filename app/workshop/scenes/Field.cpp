// A test scene for the engine. Hundreds of walkers chase one runner around walls, crates and mud.
#include "battle/fight/Layers.h"
#include "engine/base/RandomStream.h"
#include "engine/base/Time.h"
#include "engine/physics/Physics.h"
#include "engine/screen/Joystick.h"
#include "engine/screen/Text.h"
#include "engine/view/Camera.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"

// Posted when a walker enters the mud. Contains the number of walkers in it.
EVENT(StepIntoMud, 1101, int)

namespace {
// Base class for figures that move by changing their position and face their direction.
class Walker : public Component {
public:
    float Speed = 1;
    HeldValue Slowed;
    Puppet* content = nullptr;
    FIELDS(Speed, content)

protected:
    void Walk(Vec way) {
        Owner().Position += way * (Speed * (1 - Slowed) * Time::Delta());
        const char* move = way == Vec{} ? "Idle" : "Move";
        if (content->GetMove() != move) content->Play(move, true);
        if (std::fabs(way.X) > .1f) content->Owner().Scale.X = way.X < 0 ? -1.f : 1.f;
    }
};

// A figure that the joystick controls.
class Runner : public Walker {
    void OnStart() override { Camera::S()->Follow(Owner()); }
    void Update() override { Walk(World::Find<Joystick>()->Direction()); }
};
COMPONENT(Runner, Walker)

// A figure that chases the runner.
class Chaser : public Walker {
    void OnStart() override { runner = World::Find<Runner>(); }
    void Update() override {
        Vec way = runner->Owner().Position - Owner().Position;
        Walk(way.Length() > .8f ? Vec(Direction(way)) : Vec{});
    }
    Runner* runner = nullptr;
};
COMPONENT(Chaser, Walker)

// Slows all walkers inside and shows their number.
class Mud : public Component {
public:
    float Slows = .6f;
    Text* txtCount = nullptr;
    FIELDS(Slows, txtCount)
    ACTIONS(OnEnter, OnExit)

    void OnEnter(Collider& who) {
        if (auto* walker = who.Get<Walker>()) stuck[&who] = walker->Slowed.Add(Slows);
        Show();
        On::StepIntoMud.Post(int(stuck.size()));
    }
    void OnExit(Collider& who) {
        stuck.erase(&who);
        Show();
    }

private:
    void Show() { txtCount->SetText(std::to_string(stuck.size())); }
    std::map<Collider*, Hold> stuck;
};
COMPONENT(Mud)

// Spawns `Count` objects at random free positions whose distance is between `Nearest` and `Farthest`.
class Crowd : public Component {
public:
    const Template* Of = nullptr;
    int Count = 300;
    float Nearest = 4, Farthest = 14;
    FIELDS(Of, Count, Nearest, Farthest)

private:
    void OnStart() override {
        for (int made = 0; made < Count;) {
            Vec away = WorldRandom().NextPointInCircle() * Farthest;
            Point place = Owner().Position + away;
            if (away.Length() < Nearest || Physics::IsBlocked(place, LayerInt::Object)) continue;
            Pool::Spawn(*Of, World::GetScene()).Position = place;
            made++;
        }
    }
};
COMPONENT(Crowd)
}  // namespace
