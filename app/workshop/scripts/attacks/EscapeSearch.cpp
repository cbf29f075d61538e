// Finds the last moment at which walking away still helps against an attack of any kind and shape. For this purpose, it
// repeats the fight up to each step before the hit. There, copies of the game let the dummy walk in all directions.
#include "app/workshop/scripts/attacks/EscapeSearch.h"

#include <algorithm>

#include "app/workshop/scripts/ComputeInFork.h"

namespace {
// Whether no attack hits the dummy until `endStep` if it walks in this direction from now on.
bool IsSafeDirection(SoloFight& fight, Direction direction, int endStep) {
    return ComputeInFork([&] {
        fight.Dummy.WalkDirection = direction;
        bool isHit = false;
        while (fight.GetStep() < endStep && !isHit) isHit = fight.SimulateStep();
        return !isHit;
    });
}

// Whether the dummy avoids the hit if it starts to walk now.
bool CanEscapeNow(SoloFight& fight, int hitStep) {
    constexpr int angles[] = {90, -90, 180, 0, 135, -135, 45, -45};  // degrees; most attacks come from the right
    constexpr int marginAfterHit = 6;                                // steps
    return std::ranges::any_of(angles, [&](int angle) {
        return IsSafeDirection(fight, Direction::FromDegrees(float(angle)), hitStep + marginAfterHit);
    });
}
}  // namespace

std::optional<int> FindStepsNeededToEscape(const AttackHit& hit, const SoloFightSettings& settings, int maxSteps) {
    constexpr int none = 0;
    const int neededSteps = ComputeInFork([&] {
        SoloFight fight(settings);
        while (fight.GetStep() < hit.HitStep - maxSteps) fight.SimulateStep();
        int latestEscape = none;
        while (fight.GetStep() < hit.HitStep) {
            const bool canEscape = CanEscapeNow(fight, hit.HitStep);
            const bool isTooLate = !canEscape && latestEscape != none;
            if (isTooLate) break;
            if (canEscape) latestEscape = hit.HitStep - fight.GetStep();
            fight.SimulateStep();
        }
        return latestEscape;
    });
    return neededSteps == none ? std::nullopt : std::optional(neededSteps);
}
