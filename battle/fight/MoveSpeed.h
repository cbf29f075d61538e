#pragma once
#include <map>
#include <memory>

#include "engine/base/Hold.h"

// The speed of a fighter, including temporary boosts and slows, which can end in any order.
class MoveSpeed {
public:
    float Base = 0;  // units per second

    operator float() const {
        float speed = Base + float(state->Added);
        for (auto& [id, fraction] : state->Slows) speed *= 1 - fraction;
        return speed > 0 ? speed : 0;
    }
    // Increases the speed by `amount` (in units per second) until the hold is released.
    Hold AddTemporarily(float amount) {
        state->Added += amount;
        return Hold([capturedState = state, amount] { capturedState->Added -= amount; });
    }
    // Reduces the speed by a fraction until the hold is released. Two slows of 50 % leave 25 % of the speed.
    Hold AddSlow(float fraction) {
        int id = state->Next++;
        state->Slows[id] = fraction;
        return Hold([capturedState = state, id] { capturedState->Slows.erase(id); });
    }

private:
    struct State {
        double Added = 0;
        std::map<int, float> Slows;
        int Next = 0;
    };
    std::shared_ptr<State> state = std::make_shared<State>();
};
