#include "engine/Step.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/device/Task.h"
#include "engine/physics/Physics.h"
#include "engine/screen/Input.h"
#include "engine/screen/VisibilityTracker.h"
#include "engine/world/Pool.h"
#include "engine/world/Scene.h"
#include "engine/world/Scheduler.h"
#include "engine/world/Tween.h"
#include "engine/world/World.h"

namespace {
constexpr int StepsPerSlowStep = 6;
std::vector<std::function<void()>> endOfStepCallbacks;

// Logs an exception instead of passing it on, so that the other callbacks still run.
void CallSafely(const std::function<void()>& callback) {
    try {
        callback();
    } catch (const std::exception& e) {
        LogException("Callback at the end of a step", e);
    }
}

void CallEndOfStepCallbacks() {
    while (!endOfStepCallbacks.empty()) {
        std::vector<std::function<void()>> callbacks;
        callbacks.swap(endOfStepCallbacks);  // a callback can add further ones
        for (auto& callback : callbacks) CallSafely(callback);
    }
}
}  // namespace

void RunAtEndOfSimulationStep(std::function<void()> callback) { endOfStepCallbacks.push_back(std::move(callback)); }

void StepWorld() {
    Time::AdvanceOneStep();
    Tasks::Update();
    World::StartNewComponents();
    World::UpdateComponents();

    Scheduler::Update(Segment::Update, Time::Delta());
    Scheduler::Update(Segment::Real, Time::Step);
    const bool isSlowStep = Time::SimulationStepCount() % StepsPerSlowStep == 0;
    if (isSlowStep) Scheduler::Update(Segment::Slow, StepsPerSlowStep * Time::Delta());
    Tweens::Update();
    Physics::Step();

    World::LateUpdateComponents();
    Scheduler::Update(Segment::Late, Time::Delta());

    Pool::Update();
    World::DeleteDestroyedObjects();
    Scenes::Update();
    // Call OnStart() in a new scene now. Otherwise, its components could receive the player's input before OnStart().
    if (Scenes::HasSceneJustStarted()) World::StartNewComponents();
    Input::EndStep();
    VisibilityTracker::Update();
    World::StopUpdatingIdleComponents();
    CallEndOfStepCallbacks();
}
