#pragma once
#include <map>
#include <memory>

#include "engine/base/ScopedHold.h"

// The speed of a fighter, including temporary boosts and slow effects. Boosts and slow effects can end in any order.
class MoveSpeed {
public:
    float Base = 0;  // units per second

    operator float() const {
        float speed = Base + float(state->Added);
        for (auto& [id, fraction] : state->Slows) speed *= 1 - fraction;
        return speed > 0 ? speed : 0;
    }
    // Increases the speed by `speedIncrease` (in units per second) until the hold is released.
    ScopedHold AddTemporarily(float speedIncrease) {
        state->Added += speedIncrease;
        return ScopedHold([capturedState = state, speedIncrease] { capturedState->Added -= speedIncrease; });
    }
    // Reduces the speed by a fraction until the hold is released. Two reductions by 50 % leave 25 % of the speed.
    ScopedHold AddSlowdown(float fraction) {
        int id = state->Next++;
        state->Slows[id] = fraction;
        return ScopedHold([capturedState = state, id] { capturedState->Slows.erase(id); });
    }

private:
    struct State {
        double Added = 0;
        std::map<int, float> Slows;
        int Next = 0;
    };
    std::shared_ptr<State> state = std::make_shared<State>();
};
