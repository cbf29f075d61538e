#pragma once
#include "engine/base/Fields.h"
#include "engine/base/RandomStream.h"

// How likely each position is, in any unit: 60, 30, 10 or 0.6, 0.3, 0.1.
class Weights {
public:
    Weights() = default;
    explicit Weights(std::vector<float> weights) : weights(std::move(weights)) {}

    // A position by chance; 0 where there are no weights. Draws that are paid for take PaidRandom().
    int DrawIndex(RandomStream& random = WorldRandom()) const;
    // The weight of a position, 0 beyond the last.
    float operator[](int index) const { return index < size() ? weights[index] : 0; }
    int size() const { return int(weights.size()); }
    float Sum() const;
    const std::vector<float>& GetValues() const { return weights; }

private:
    std::vector<float> weights;
};
bool FromValue(const Value& list, Weights& result);
Value ToValue(const Weights& value);
