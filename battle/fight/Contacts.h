#pragma once
#include <algorithm>
#include <utility>
#include <vector>

#include "engine/physics/Physics.h"

// Whom a lasting attack touches, so that it can strike whoever comes into it between two of its beats.
class Contacts {
public:
    // Those of them who were not there when it was asked last.
    std::vector<Collider*> Newcomers(std::vector<Collider*> touched) {
        std::vector<Ref<Collider>> before = std::exchange(inside, {touched.begin(), touched.end()});
        std::erase_if(touched,
                      [&](Collider* c) { return std::ranges::find(before, c, &Ref<Collider>::Get) != before.end(); });
        return touched;
    }
    // A beat: all count as new again.
    void Forget() { inside.clear(); }

private:
    std::vector<Ref<Collider>> inside;
};
