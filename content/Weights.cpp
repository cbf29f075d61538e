/*
 * Draws an index by relative weight, adds the weights up, and converts them from and to a list of
 * floats in table data.
 */
#include "content/Weights.h"

#include <numeric>

#include "framework/Draws.h"

int Weights::PickRandomIndex(RandomStream& random) const { return MathExtension::RandomIndexRate(weights, random); }
float Weights::Sum() const { return std::accumulate(weights.begin(), weights.end(), 0.f); }

bool FromValue(const Value& list, Weights& result) {
    std::vector<float> values;
    // A failed read leaves `result` unchanged.
    if (!ReadValue(list, values)) return false;
    result = Weights(values);
    return true;
}
Value ToValue(const Weights& weights) { return MakeValue(weights.GetValues()); }
