#include "content/Weights.h"

#include <numeric>

#include "framework/Draws.h"

int Weights::Draw(Chance& chance) const { return MathExtension::RandomIndexRate(weights, chance); }
float Weights::Sum() const { return std::accumulate(weights.begin(), weights.end(), 0.f); }

bool FromValue(const Value& list, Weights& to) {
    std::vector<float> read;
    if (!ReadValue(list, read)) return false;
    to = Weights(read);
    return true;
}
Value ToValue(const Weights& w) { return WriteValue(w.List()); }
