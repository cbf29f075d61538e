#include "engine/Step.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/device/Task.h"
#include "engine/physics/Physics.h"
#include "engine/screen/Input.h"
#include "engine/screen/Sight.h"
#include "engine/world/Pool.h"
#include "engine/world/Scene.h"
#include "engine/world/Scheduler.h"
#include "engine/world/Tween.h"
#include "engine/world/World.h"

namespace {
constexpr int StepsPerSlowStep = 6;
std::vector<std::function<void()>> atEnd;

// An error ends that call alone.
void Guard(const std::function<void()>& call) {
    try {
        call();
    } catch (const std::exception& e) {
        LogException("At the end of a step", e);
    }
}
}  // namespace

void AtEndOfStep(std::function<void()> call) { atEnd.push_back(std::move(call)); }

void StepWorld() {
    Time::Advance();
    Tasks::Step();
    World::Start();
    World::Update();

    Scheduler::Step(Segment::Update, Time::Delta());
    Scheduler::Step(Segment::Real, Time::Step);
    if (Time::Frame() % StepsPerSlowStep == 0) Scheduler::Step(Segment::Slow, StepsPerSlowStep * Time::Delta());
    Tweens::Step();
    Physics::Step();

    World::LateUpdate();
    Scheduler::Step(Segment::Late, Time::Delta());

    Pool::Step();
    World::Sweep();
    Scenes::Step();
    if (Scenes::HasJustBegun()) World::Start();  // whatever the player does to the window finds a whole scene
    Input::Step();
    Sight::Step();
    World::DropIdle();
    while (!atEnd.empty())
        for (auto& call : std::exchange(atEnd, {})) Guard(call);
}
