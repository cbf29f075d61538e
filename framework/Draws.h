#pragma once
#include <algorithm>
#include <ranges>
#include <vector>

#include "engine/base/Fields.h"
#include "engine/base/RandomStream.h"

// Random draws and weighted choices. Each takes one step of the given stream: the world's, unless what is drawn was
// paid for (PaidRandom).
namespace MathExtension {

// A whole number with both bounds included; `from` itself where it is not below `to`.
int Random(int from, int to, RandomStream& random = WorldRandom());
// A number from `from` up to, but not including, `to`.
float Random(float from, float to, RandomStream& random = WorldRandom());
double Random(double from, double to, RandomStream& random = WorldRandom());
// Between the two parts of a range.
inline float Random(Vec range, RandomStream& random = WorldRandom()) { return Random(range.X, range.Y, random); }

// True one time in three.
inline bool RandomBool(RandomStream& random = WorldRandom()) { return Random(0, 2, random) == 0; }
// True with this probability: never at 0, always at 1.
inline bool RandomInRange(double probability, RandomStream& random = WorldRandom()) {
    return Random(0.f, 1.f, random) <= probability;
}
inline bool RandomOutRange(double probability, RandomStream& random = WorldRandom()) {
    return !RandomInRange(probability, random);
}

// The position of any element; 0 where there is none.
template <std::ranges::forward_range R>
int RandomIndex(const R& input, RandomStream& random = WorldRandom()) {
    return Random(0, int(std::ranges::distance(input)) - 1, random);
}
// Any element; a fresh value (0, nothing) where there is none.
template <std::ranges::forward_range R>
std::ranges::range_value_t<R> Random(const R& input, RandomStream& random = WorldRandom()) {
    if (std::ranges::empty(input)) return {};
    return *std::ranges::next(std::ranges::begin(input), RandomIndex(input, random));
}
// Any member of an enumeration but the last `offset` - 1.
template <NamedEnum E>
E Random(E, int offset, RandomStream& random = WorldRandom()) {
    std::vector<E> values = GetEnumValues<E>();
    std::ranges::sort(values);
    return values[Random(0, int(values.size()) - offset, random)];
}
// Every order is equally likely.
template <class T>
void Shuffle(std::vector<T>& list, RandomStream& random = WorldRandom()) {
    for (int i = 0; i + 1 < int(list.size()); i++) std::swap(list[i], list[Random(i, int(list.size()) - 1, random)]);
}

// The running sums of a list of weights.
std::vector<float> ToRateArray(std::vector<float> weights);
std::vector<int> ToRateArray(std::vector<int> weights);
// A position chosen by running sums; 0 for no sums or nothing but zeros. With whole numbers the first position has
// one chance more than its weight.
int RandomIndexRateArray(const std::vector<float>& sums, RandomStream& random = WorldRandom());
int RandomIndexRateArray(const std::vector<int>& sums, RandomStream& random = WorldRandom());
// The same from the weights themselves.
template <class N>
int RandomIndexRate(const std::vector<N>& weights, RandomStream& random = WorldRandom()) {
    return RandomIndexRateArray(ToRateArray(weights), random);
}

}  // namespace MathExtension

namespace MathHelper {

// A position chosen exactly by weight, for what is paid for.
int RandomWeightedIndex(const std::vector<float>& weights);
int RandomWeightedIndex(const std::vector<int>& weights);

}  // namespace MathHelper
