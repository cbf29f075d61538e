#pragma once
#include "engine/base/Fields.h"
#include "engine/base/RandomStream.h"

// The relative probability of each index. The weights can have any sum, such as 60, 30, 10 or 0.6, 0.3, 0.1.
class Weights {
public:
    Weights() = default;
    explicit Weights(std::vector<float> weights) : weights(std::move(weights)) {}

    // Returns a random index by weight, or 0 if there are no weights. Pass GetPurchaseRandomStream() for draws that the
    // player pays for.
    int PickRandomIndex(RandomStream& random = GetGameplayRandomStream()) const;
    // Returns the weight of an index, or 0 if the index is too large.
    float operator[](int index) const { return index < size() ? weights[index] : 0; }
    int size() const { return int(weights.size()); }
    float Sum() const;
    const std::vector<float>& GetValues() const { return weights; }

private:
    std::vector<float> weights;
};
bool FromValue(const Value& list, Weights& result);
Value ToValue(const Weights& weights);
