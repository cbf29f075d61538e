#pragma once
#include <map>
#include <memory>

#include "engine/base/Hold.h"

// How fast a fighter walks: its own speed with all that lasts for a while. Whatever was put upon it can be taken back
// in any order, and nothing is left behind.
class MoveSpeed {
public:
    float Base = 0;  // units a second

    operator float() const {
        float speed = Base + float(state->Added);
        for (auto& [id, share] : state->Slows) speed *= 1 - share;
        return speed > 0 ? speed : 0;
    }
    // Units a second more, until the hold is given back.
    Hold Boost(float amount) {
        state->Added += amount;
        return Hold([s = state, amount] { s->Added -= amount; });
    }
    // Takes a share of what is left: .5 walks half as fast, 1 not at all.
    Hold Slow(float fraction) {
        int id = state->Next++;
        state->Slows[id] = fraction;
        return Hold([s = state, id] { s->Slows.erase(id); });
    }

private:
    struct State {
        double Added = 0;
        std::map<int, float> Slows;
        int Next = 0;
    };
    std::shared_ptr<State> state = std::make_shared<State>();
};
