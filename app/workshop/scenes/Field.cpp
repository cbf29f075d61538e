// A test scene for the engine. Hundreds of walkers chase one runner around walls, crates and mud.
// assets/scenes/field.txt contains the objects of the scene.
#include "engine/base/Time.h"
#include "engine/physics/Physics.h"
#include "engine/screen/Joystick.h"
#include "engine/screen/Text.h"
#include "engine/view/Camera.h"
#include "engine/view/Puppet.h"
#include "engine/world/World.h"

// Posted when a walker enters the mud. The argument is the number of walkers in the mud. 1101 is the event's ID, which
// no other event may use.
EVENT(StepIntoMud, 1101, int)

namespace {
// Base class for figures that walk and face the direction in which they move.
class Walker : public Component {
public:
    float Speed = 1;
    HeldValue Slowed;
    Puppet* figure = nullptr;
    FIELDS(Speed, figure)

protected:
    void Walk(Vec direction) {
        const float speed = Speed * (1 - Slowed);
        Owner().Position += direction * (speed * Time::Delta());
        const bool isStanding = direction == Vec{};
        const char* animation = isStanding ? "Idle" : "Move";
        if (figure->GetAnimationName() != animation) figure->PlayLooping(animation);
        const bool movesSideways = std::fabs(direction.X) > .1f;
        if (movesSideways) figure->Owner().Scale.X = direction.X < 0 ? -1.f : 1.f;
    }
};

// A figure that the player controls with the joystick.
class Runner : public Walker {
    void OnStart() override {
        joystick = World::Find<Joystick>();
        Camera::GetCurrent()->Follow(Owner());
    }
    void Update() override { Walk(joystick->Direction()); }
    Joystick* joystick = nullptr;
};
COMPONENT(Runner, Walker);

// A figure that chases the runner.
class Chaser : public Walker {
    void OnStart() override { runner = World::Find<Runner>(); }
    void Update() override {
        constexpr float minDistance = .8f;
        const Vec offset = runner->Owner().Position - Owner().Position;
        const bool hasReachedRunner = offset.Length() <= minDistance;
        Walk(hasReachedRunner ? Vec{} : Direction(offset));
    }
    Runner* runner = nullptr;
};
COMPONENT(Chaser, Walker);

// Slows down all walkers inside the mud and displays their number.
class Mud : public Component {
public:
    float SlowFactor = .6f;
    Text* txtCount = nullptr;
    FIELDS(SlowFactor, txtCount)
    ACTIONS(OnEnter, OnExit)

    void OnEnter(Collider& collider) {
        auto* walker = collider.GetComponent<Walker>();
        if (!walker) return;
        slowedWalkers[&collider] = walker->Slowed.AddTemporarily(SlowFactor);
        ShowCount();
        On::StepIntoMud.Post(int(slowedWalkers.size()));
    }
    void OnExit(Collider& collider) {
        slowedWalkers.erase(&collider);
        ShowCount();
    }

private:
    void ShowCount() { txtCount->SetText(std::to_string(slowedWalkers.size())); }
    std::map<Collider*, ScopedHold> slowedWalkers;
};
COMPONENT(Mud);
}  // namespace
