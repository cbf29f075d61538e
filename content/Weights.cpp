#include "content/Weights.h"

#include <numeric>

#include "framework/Draws.h"

int Weights::Draw(Chance& chance) const { return MathExtension::RandomIndexRate(weights, chance); }
float Weights::Sum() const { return std::accumulate(weights.begin(), weights.end(), 0.f); }

bool FromValue(const Value& list, Weights& to) {
    std::vector<float> read;
    return ReadValue(list, read) ? (to = Weights(read), true) : false;
}
Value ToValue(const Weights& w) { return WriteValue(w.List()); }
