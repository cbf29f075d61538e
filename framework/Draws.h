#pragma once
#include <algorithm>
#include <ranges>
#include <vector>

#include "engine/base/Fields.h"
#include "engine/base/RandomStream.h"

// Random draws and weighted choices. Each call advances `random` by one step. Use GetPurchaseRandomStream() for draws
// that the player pays for.
namespace MathExtension {

// Returns an integer between `min` and `max`, both included. Returns `min` if the range is empty.
int Random(int min, int max, RandomStream& random = GetGameplayRandomStream());
// Returns a number from `min` up to, but not including, `max`.
float Random(float min, float max, RandomStream& random = GetGameplayRandomStream());
double Random(double min, double max, RandomStream& random = GetGameplayRandomStream());
// Returns a random number between the two components of `minAndMax`.
inline float Random(Vec minAndMax, RandomStream& random = GetGameplayRandomStream()) {
    return Random(minAndMax.X, minAndMax.Y, random);
}

// Returns true with a probability of 1/3. This is intended: the battles are balanced for 1/3, not for 1/2.
inline bool RandomBool(RandomStream& random = GetGameplayRandomStream()) { return Random(0, 2, random) == 0; }
// Returns true with the given probability (0 to 1).
inline bool RollChance(double probability, RandomStream& random = GetGameplayRandomStream()) {
    return Random(0.f, 1.f, random) <= probability;
}
inline bool RandomInRange(double successProbability, RandomStream& random = GetGameplayRandomStream()) {
    return RollChance(successProbability, random);
}
inline bool RandomOutRange(double failureProbability, RandomStream& random = GetGameplayRandomStream()) {
    return !RandomInRange(failureProbability, random);
}

// Returns a random index, or 0 if the range is empty.
template <std::ranges::forward_range R>
int RandomIndex(const R& elements, RandomStream& random = GetGameplayRandomStream()) {
    return Random(0, int(std::ranges::distance(elements)) - 1, random);
}
// Returns a random element, or a default value if the range is empty.
template <std::ranges::forward_range R>
std::ranges::range_value_t<R> Random(const R& elements, RandomStream& random = GetGameplayRandomStream()) {
    if (std::ranges::empty(elements)) return {};
    return *std::ranges::next(std::ranges::begin(elements), RandomIndex(elements, random));
}
// Returns a random enumerator. If `maxIndexFromEnd` is 1, all enumerators are possible. 2 excludes the last enumerator,
// and 3 excludes the last two. The value of the first argument is ignored.
template <NamedEnum E>
E Random(E, int maxIndexFromEnd, RandomStream& random = GetGameplayRandomStream()) {
    std::vector<E> values = GetEnumValues<E>();
    std::ranges::sort(values);
    return values[Random(0, int(values.size()) - maxIndexFromEnd, random)];
}
// Shuffles the elements.
template <class T>
void Shuffle(std::vector<T>& list, RandomStream& random = GetGameplayRandomStream()) {
    for (int i = 0; i + 1 < int(list.size()); i++) std::swap(list[i], list[Random(i, int(list.size()) - 1, random)]);
}

// Return a random index. The probability of each index is exactly proportional to its weight. Return 0 if all weights
// are 0 or the list is empty.
int DrawWeightedIndex(const std::vector<float>& weights, RandomStream& random);
int DrawWeightedIndex(const std::vector<int>& weights, RandomStream& random);

// Returns the cumulative sums of a list of weights: {1, 0, 3} becomes {1, 1, 4}.
template <class N>
std::vector<N> AddUpWeights(std::vector<N> weights) {
    for (size_t i = 1; i < weights.size(); i++) weights[i] += weights[i - 1];
    return weights;
}
template <class N>
std::vector<N> ToRateArray(std::vector<N> weightsToAccumulate) {
    return AddUpWeights(std::move(weightsToAccumulate));
}
// Return a random index, weighted by cumulative sums. Return 0 if all sums are 0 or the list is empty. The integer
// version slightly prefers index 0. DrawWeightedIndex() is exact.
int DrawIndexBySums(const std::vector<float>& weightSums, RandomStream& random);
int DrawIndexBySums(const std::vector<int>& weightSums, RandomStream& random);
template <class N>
int RandomIndexRateArray(const std::vector<N>& cumulativeWeights, RandomStream& random = GetGameplayRandomStream()) {
    return DrawIndexBySums(cumulativeWeights, random);
}
// Returns a random index like DrawIndexBySums(), but takes the weight of each index instead of cumulative sums.
template <class N>
int RandomIndexRate(const std::vector<N>& weights, RandomStream& random = GetGameplayRandomStream()) {
    return DrawIndexBySums(AddUpWeights(weights), random);
}

}  // namespace MathExtension

namespace MathHelper {

// Returns a random index for a draw that the player pays for, see MathExtension::DrawWeightedIndex().
template <class N>
int RandomWeightedIndex(const std::vector<N>& weights) {
    return MathExtension::DrawWeightedIndex(weights, GetPurchaseRandomStream());
}

}  // namespace MathHelper
