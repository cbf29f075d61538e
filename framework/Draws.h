#pragma once
#include <algorithm>
#include <ranges>
#include <vector>

#include "engine/base/Fields.h"
#include "engine/base/RandomStream.h"

// Random draws and weighted choices. Each call advances `random` by one step. Use PaidRandom() for draws that the
// player pays for.
namespace MathExtension {

// Returns an integer between `from` and `to`, both included. Returns `from` if the range is empty.
int Random(int from, int to, RandomStream& random = WorldRandom());
// Returns a number from `from` up to, but not including, `to`.
float Random(float from, float to, RandomStream& random = WorldRandom());
double Random(double from, double to, RandomStream& random = WorldRandom());
// Returns a random number between the two components of `range`.
inline float Random(Vec range, RandomStream& random = WorldRandom()) { return Random(range.X, range.Y, random); }

// Returns true with a probability of one in three.
inline bool RandomBool(RandomStream& random = WorldRandom()) { return Random(0, 2, random) == 0; }
// Returns true with the given probability (0 to 1).
inline bool RandomInRange(double probability, RandomStream& random = WorldRandom()) {
    return Random(0.f, 1.f, random) <= probability;
}
inline bool RandomOutRange(double probability, RandomStream& random = WorldRandom()) {
    return !RandomInRange(probability, random);
}

// Returns a random index, or 0 if the range is empty.
template <std::ranges::forward_range R>
int RandomIndex(const R& input, RandomStream& random = WorldRandom()) {
    return Random(0, int(std::ranges::distance(input)) - 1, random);
}
// Returns a random element, or a default value if the range is empty.
template <std::ranges::forward_range R>
std::ranges::range_value_t<R> Random(const R& input, RandomStream& random = WorldRandom()) {
    if (std::ranges::empty(input)) return {};
    return *std::ranges::next(std::ranges::begin(input), RandomIndex(input, random));
}
// Returns a random enumerator. Excludes the last `offset` - 1 enumerators.
template <NamedEnum E>
E Random(E, int offset, RandomStream& random = WorldRandom()) {
    std::vector<E> values = GetEnumValues<E>();
    std::ranges::sort(values);
    return values[Random(0, int(values.size()) - offset, random)];
}
// Shuffles the elements.
template <class T>
void Shuffle(std::vector<T>& list, RandomStream& random = WorldRandom()) {
    for (int i = 0; i + 1 < int(list.size()); i++) std::swap(list[i], list[Random(i, int(list.size()) - 1, random)]);
}

// Returns the cumulative sums of a list of weights.
std::vector<float> ToRateArray(std::vector<float> weights);
std::vector<int> ToRateArray(std::vector<int> weights);
// Returns a random index, weighted by cumulative sums. Returns 0 if all sums are 0 or the list is empty. With integer
// sums, the first index is slightly more likely than its weight.
int RandomIndexRateArray(const std::vector<float>& sums, RandomStream& random = WorldRandom());
int RandomIndexRateArray(const std::vector<int>& sums, RandomStream& random = WorldRandom());
// Returns a random index like RandomIndexRateArray(), but takes the weights themselves.
template <class N>
int RandomIndexRate(const std::vector<N>& weights, RandomStream& random = WorldRandom()) {
    return RandomIndexRateArray(ToRateArray(weights), random);
}

}  // namespace MathExtension

namespace MathHelper {

// Returns a random index. Each index is exactly as likely as its weight. For draws that the player pays for.
int RandomWeightedIndex(const std::vector<float>& weights);
int RandomWeightedIndex(const std::vector<int>& weights);

}  // namespace MathHelper
