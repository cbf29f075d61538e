/*
 * Checks number and time formatting, the scaling of vectors, and random draws. The formatting
 * tests are tables of inputs and exact texts. The random tests seed the generators first, so their
 * results repeat, and then either compare measured frequencies with expected ones or compare whole
 * sequences of draws.
 */
#include <gtest/gtest.h>

#include <climits>
#include <limits>

#include "engine/base/Format.h"
#include "framework/Draws.h"
#include "framework/GeometryExtension.h"
#include "framework/Texts.h"

using namespace MathExtension;

ENUM(Slot, Weapon, Shirt, Ring, Pet)

TEST(Numbers, FormatsNumbers) {
    // Halves are rounded away from zero, as -2.5 to -3 shows. 1.005 becomes 1.01 although the
    // nearest double lies slightly below it. A result of zero has no minus sign, and the largest
    // 64-bit integer keeps its digits, which a conversion to double would lose.
    const struct {
        Value Number;
        const char* Format;
        const char* Text;
    } cases[] = {
        {0, "0.##", "0"},
        {-0.001, "0.##", "0"},
        {1.005, "0.##", "1.01"},
        {-2.5, "0", "-3"},
        {0.0005, "0.##", "0"},
        {9.999, "F1", "10.0"},
        {99.95, "0.#", "100"},
        {7, "D2", "07"},
        {-7, "00", "-07"},
        {123, "00", "123"},
        {0, "#.##", ""},
        {0.25, "#.##", ".25"},
        {40.0, "#.##", "40"},
        {999999.5, "n0", "1,000,000"},
        {1234, "n", "1,234.00"},
        {-1234567, "N1", "-1,234,567.0"},
        {uint64_t(18446744073709551615ull), "n0", "18,446,744,073,709,551,615"},
    };
    for (auto& c : cases)
        EXPECT_EQ(FormatNumber(c.Number, c.Format), c.Text) << c.Number.ToText() << " as " << c.Format;

    // Arguments can be used in another order than given. {3} has no argument and vanishes, while
    // {x} and the lone brace are not placeholders and stay as they are.
    EXPECT_EQ(Format("{1:00}:{0:00} {2} {3} {x} {", 5, 12.0f, "ok"), "12:05 ok  {x} {");
    EXPECT_EQ(Format("<size={0}>{1:#.##}{0}</size>", Slot::Ring, 0.1f), "<size=Ring>.1Ring</size>");
}

TEST(Numbers, ShortensNumbersForPlayers) {
    // Below 100 a number is rounded to three digits, but from 100 on it is cut off: 99.96 becomes
    // 100, 999.99 becomes 999. Letter pairs start with aa at 1e15 and advance every three powers
    // of ten, so 1e93 is (93 - 15) / 3 = 26 steps further, which is ba. The largest double, about
    // 179e306, is 97 = 3 * 26 + 19 steps further, which is dt. Negative numbers are not shortened,
    // and infinity and NaN appear as 0.
    const std::pair<double, const char*> cases[] = {
        {0, "0"},           {3.14159, "3.14"}, {2.5, "2.5"},
        {9.999, "10"},      {12.34, "12.3"},   {99.96, "100"},
        {100, "100"},       {999.99, "999"},   {1000, "1.0k"},
        {1234, "1.2k"},     {1299, "1.2k"},    {99999, "99.9k"},
        {100000, "100.0k"}, {100100, "100k"},  {123456, "123k"},
        {999999, "999k"},   {1000000, "1.0M"}, {2.5e9, "2.5B"},
        {1e12, "1.0T"},     {1e15, "1.0aa"},   {1e16, "10.0aa"},
        {1.5e16, "15aa"},   {1e93, "1.0ba"},   {-1234.5, "-1234.5"},
        {INFINITY, "0"},    {NAN, "0"},        {std::numeric_limits<double>::max(), "179dt"},
    };
    for (auto& [value, text] : cases) EXPECT_EQ(Show(value), text) << value;

    EXPECT_EQ(Show(TimeSpan::FromDays(1)), "1d 0h 0m ");
    // The fraction of a second is cut off, not rounded: 3725.9 is 3600 + 2 * 60 + 5 seconds.
    EXPECT_EQ(Show(TimeSpan::FromSeconds(3725.9)), "1h 2m 5s");
    EXPECT_EQ(Show(TimeSpan()), "0m 0s");
    EXPECT_EQ(MathHelper::PriceShow(0.99), "0.99");
    EXPECT_EQ(MathHelper::PriceShow(1234.5), "1,234.50");
    EXPECT_EQ(MathHelper::PriceShow(5e9), "5,000,000,000");
    EXPECT_EQ(MathHelper::TimeShowHourAndMinute(3725), "01:02:05");
    // Hours do not roll over into days: 360000 / 3600 = 100.
    EXPECT_EQ(MathHelper::TimeShowHourAndMinute(360000), "100:00:00");
    EXPECT_EQ(MathHelper::FormatMinutesAndSeconds(125), "02:05");
    EXPECT_EQ(TextMeshUtility::ChangeColor("Hi", Color{1, 0, 0, 1}), "<color=#FF0000FF>Hi</color>");
}

TEST(Numbers, ScalesTheLargerComponentOfAVectorToOne) {
    EXPECT_EQ(GeometryExtension::MaxNormalized({3, 4}), (Vec{0.75f, 1}));
    EXPECT_EQ(GeometryExtension::MaxNormalized({-8, 2}), (Vec{-1, 0.25f}));
    // The divisor does not go below 0.1: 0.02 / 0.1 = 0.2, whereas dividing by the larger
    // component would give 0.4.
    EXPECT_FLOAT_EQ(GeometryExtension::MaxNormalized({0.05f, 0.02f}).Y, 0.2f);
    // A zero vector has no direction, so a fixed one is returned instead of a division by zero.
    EXPECT_EQ(GeometryExtension::MaxNormalized({0, 0}), (Vec{0, -1}));
}

namespace {
// Returns the relative frequency of each of `count` results in 30,000 draws.
template <class F>
std::vector<float> MeasureFrequencies(int count, F draw) {
    std::vector<float> frequencies(count);
    // Converting to int puts fractions into bins, such as 2.7 into bin 2, and makes 0 and 1 of
    // false and true. A draw outside the expected results makes at() throw.
    for (int i = 0; i < 30000; i++) frequencies.at(int(draw())) += 1 / 30000.f;
    return frequencies;
}
void ExpectFrequencies(const std::vector<float>& actual, const std::vector<float>& expected) {
    ASSERT_EQ(actual.size(), expected.size());
    // With 30,000 draws the standard deviation of a frequency is at most about 0.003, so the
    // tolerance is some five times as wide.
    for (size_t i = 0; i < actual.size(); i++) EXPECT_NEAR(actual[i], expected[i], 0.015) << "result " << i;
}
}  // namespace

TEST(RandomTest, ReturnsResultsWithTheExpectedFrequency) {
    SeedRandomGenerators(7);
    // The upper bound is included for integers, so 0 to 3 are four results.
    ExpectFrequencies(MeasureFrequencies(4, [] { return Random(0, 3); }), {.25f, .25f, .25f, .25f});
    // This range has 2^32 values, a count that does not fit in 32 bits.
    ExpectFrequencies(MeasureFrequencies(2, [] { return Random(INT_MIN, INT_MAX) < 0; }), {.5f, .5f});
    ExpectFrequencies(MeasureFrequencies(4, [] { return Random(0.f, 4.f); }), {.25f, .25f, .25f, .25f});
    ExpectFrequencies(MeasureFrequencies(4, [] { return Random(0., 4.); }), {.25f, .25f, .25f, .25f});
    ExpectFrequencies(MeasureFrequencies(2, [] { return RandomBool(); }), {2 / 3.f, 1 / 3.f});
    ExpectFrequencies(MeasureFrequencies(2, [] { return RandomInRange(0.2); }), {.8f, .2f});
    // The upper bound is included here too: Weapon, Shirt and Ring can be drawn, Pet cannot.
    ExpectFrequencies(MeasureFrequencies(4, [] { return Random(Slot::Weapon, 2); }), {1 / 3.f, 1 / 3.f, 1 / 3.f, 0});
    ExpectFrequencies(MeasureFrequencies(3,
                                         [] {
                                             return RandomIndexRate(std::vector{1.f, 0.f, 3.f});
                                         }),
                      {.25f, 0, .75f});
    // With these integers both indexes are expected equally often, not in the ratio 1 to 2.
    // RandomWeightedIndex below does follow the ratio for integers, so exchanging the two
    // functions would change the odds.
    ExpectFrequencies(MeasureFrequencies(2, [] { return RandomIndexRate(std::vector{1, 2}); }), {.5f, .5f});
    ExpectFrequencies(MeasureFrequencies(2,
                                         [] {
                                             return MathHelper::RandomWeightedIndex(std::vector{1, 3});
                                         }),
                      {.25f, .75f});
    ExpectFrequencies(MeasureFrequencies(2,
                                         [] {
                                             return MathHelper::RandomWeightedIndex(std::vector{1.f, 3.f});
                                         }),
                      {.25f, .75f});
    ExpectFrequencies(MeasureFrequencies(3,
                                         [] {
                                             std::vector list{0, 1, 2};
                                             Shuffle(list);
                                             return list[1];
                                         }),
                      {1 / 3.f, 1 / 3.f, 1 / 3.f});
}

TEST(RandomTest, DoesNotDrawIfThereIsNoChoice) {
    SeedRandomGenerators(7);
    // Draws from a copy, which reveals the next number without advancing the real stream. The last
    // check of this test then fails if one of the calls in between used up a number from it.
    uint32_t next = RandomStream(GetGameplayRandomStream()).Next32Bits();
    EXPECT_EQ(Random(3, 3), 3);
    // Bounds in the wrong order return the first one.
    EXPECT_EQ(Random(5, 2), 5);
    EXPECT_EQ(Random(2.f, 1.f), 2.f);
    EXPECT_EQ(Random(std::vector<std::string>()), "");
    EXPECT_EQ(RandomIndexRate(std::vector<float>()), 0);
    EXPECT_EQ(RandomIndexRate(std::vector{0, 0, 0}), 0);
    EXPECT_EQ(RandomIndexRate(std::vector{0.f, 0.f}), 0);
    EXPECT_EQ(MathHelper::RandomWeightedIndex(std::vector<int>()), 0);
    EXPECT_EQ(GetGameplayRandomStream().Next32Bits(), next);
}

TEST(RandomTest, PaidDrawsAreNotAffectedByOtherRandomNumbers) {
    SeedRandomGenerators(7);
    int undisturbed[8], disturbed[8];
    for (int& i : undisturbed) i = MathHelper::RandomWeightedIndex(std::vector<float>(100, 1));
    SeedRandomGenerators(7);
    for (int& i : disturbed) {
        // Uses up gameplay numbers between the weighted draws. The two sequences can agree only if
        // RandomWeightedIndex takes its numbers from elsewhere; with 100 equal weights, eight
        // matches by chance are practically impossible.
        Random(0, 9);
        i = MathHelper::RandomWeightedIndex(std::vector<float>(100, 1));
    }
    EXPECT_TRUE(std::equal(undisturbed, undisturbed + 8, disturbed));
}
