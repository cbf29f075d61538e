#pragma once
#include <algorithm>
#include <ranges>
#include <vector>

#include "engine/base/Chance.h"
#include "engine/base/Fields.h"

// Random draws and weighted choices. Each takes one step of the given stream: the world's, unless what is drawn was
// paid for (PaidChance).
namespace MathExtension {

// A whole number with both bounds included; `from` itself where it is not below `to`.
int Random(int from, int to, Chance& chance = WorldChance());
// A number from `from` up to, but not including, `to`.
float Random(float from, float to, Chance& chance = WorldChance());
double Random(double from, double to, Chance& chance = WorldChance());
// Between the two parts of a range.
inline float Random(Vec range, Chance& chance = WorldChance()) { return Random(range.X, range.Y, chance); }

// True one time in three.
inline bool RandomBool(Chance& chance = WorldChance()) { return Random(0, 2, chance) == 0; }
// True with this probability: never at 0, always at 1.
inline bool RandomInRange(double probability, Chance& chance = WorldChance()) {
    return Random(0.f, 1.f, chance) <= probability;
}
inline bool RandomOutRange(double probability, Chance& chance = WorldChance()) {
    return !RandomInRange(probability, chance);
}

// The position of any element; 0 where there is none.
template <std::ranges::forward_range R>
int RandomIndex(const R& input, Chance& chance = WorldChance()) {
    return Random(0, int(std::ranges::distance(input)) - 1, chance);
}
// Any element; a fresh value (0, nothing) where there is none.
template <std::ranges::forward_range R>
std::ranges::range_value_t<R> Random(const R& input, Chance& chance = WorldChance()) {
    if (std::ranges::empty(input)) return {};
    return *std::ranges::next(std::ranges::begin(input), RandomIndex(input, chance));
}
// Any member of an enumeration but the last `offset` - 1.
template <NamedEnum E>
E Random(E, int offset, Chance& chance = WorldChance()) {
    std::vector<E> values = AllOf<E>();
    std::ranges::sort(values);
    return values[Random(0, int(values.size()) - offset, chance)];
}
// Every order is equally likely.
template <class T>
void Shuffle(std::vector<T>& list, Chance& chance = WorldChance()) {
    for (int i = 0; i + 1 < int(list.size()); i++) std::swap(list[i], list[Random(i, int(list.size()) - 1, chance)]);
}

// The running sums of a list of weights.
std::vector<float> ToRateArray(std::vector<float> weights);
std::vector<int> ToRateArray(std::vector<int> weights);
// A position chosen by running sums; 0 for no sums or nothing but zeros. With whole numbers the first position has
// one chance more than its weight.
int RandomIndexRateArray(const std::vector<float>& sums, Chance& chance = WorldChance());
int RandomIndexRateArray(const std::vector<int>& sums, Chance& chance = WorldChance());
// The same from the weights themselves.
template <class N>
int RandomIndexRate(const std::vector<N>& weights, Chance& chance = WorldChance()) {
    return RandomIndexRateArray(ToRateArray(weights), chance);
}

}  // namespace MathExtension

namespace MathHelper {

// A position chosen exactly by weight, for what is paid for.
int RandomWeightedIndex(const std::vector<float>& weights);
int RandomWeightedIndex(const std::vector<int>& weights);

}  // namespace MathHelper
