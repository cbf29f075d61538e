/*
 * Converts enumerations to names and back, and sends structs through JSON in both directions. ENUM
 * and MEMBER supply the names, FIELDS lists what is stored, and an object passes through
 * MakeValue, ToJson, ParseJson and ReadValue. ReadValue works on an existing object, so fields
 * without usable data keep their earlier values.
 */
#include "engine/base/Fields.h"

#include <gtest/gtest.h>

// Values count on as in a plain enumeration: Apple is 0 after -1, and Fig is 11 after 10. The
// comma at the end must not add a sixth member.
ENUM(Fruit, None = -1, Apple, Pear, Melon = 10, Fig, )
ENUM(Nut, Hazel, Almond)
MEMBER(Nut, Walnut, 7)
ENUM(Leaf, Oak, Ash)  // must be registered although no code uses it

namespace {
struct Seed {
    int Count = 1;
    Fruit Kind = Fruit::Apple;
    FIELDS(Count, Kind)
};
struct Garden {
    std::string Name = "old";
    float Size = 0.1f;
    uint64_t Worth = 0;
    Vec Position;
    std::vector<Seed> Seeds;
    std::map<Fruit, int> Stock{{Fruit::Pear, 1}};
    std::map<int, bool> Rows;
    FIELDS(Name, Size, Worth, StoredAs("Place") = Position, Seeds, Stock, Rows)
};
}  // namespace

TEST(Fields, ConvertsEnumerationsToNamesAndBack) {
    EXPECT_EQ(GetEnumName(Fruit::Fig), "Fig");
    EXPECT_EQ(ParseEnum<Fruit>("Melon"), Fruit::Melon);
    EXPECT_EQ(ParseEnum<Fruit>("11"), Fruit::Fig);
    EXPECT_EQ(ParseEnum<Fruit>("melon"), Fruit::Apple) << "unknown names become the member 0";
    EXPECT_EQ(GetEnumValues<Fruit>().size(), 5u);
}

TEST(Fields, RegistersEnumerationsThatNoCodeUses) {
    ASSERT_NE(EnumNames::Find("Leaf"), nullptr);
    EXPECT_EQ(EnumNames::Find("Leaf")->GetName(1), "Ash");
    EXPECT_EQ(EnumNames::Find("Twig"), nullptr);
}

TEST(Fields, AddsMembersToExistingEnumerations) {
    EXPECT_EQ(GetEnumName(Walnut), "Walnut");
    EXPECT_EQ(ParseEnum<Nut>("Walnut"), Walnut);
    EXPECT_EQ(GetEnumValues<Nut>(), (std::vector{Nut::Hazel, Nut::Almond, Walnut}));
    // Both additions must fail: 7 already belongs to Walnut, and the name Almond is taken although
    // 8 is free.
    EXPECT_THROW(NamesOf(Nut()).Add({"Pecan", 7}), std::logic_error);
    EXPECT_THROW(NamesOf(Nut()).Add({"Almond", 8}), std::logic_error);
}

TEST(Fields, PreservesAllValuesInJson) {
    Garden garden;
    garden.Name = "A \"quoted\" ü";
    // The largest uint64_t. A double cannot hold it exactly, so it only survives if numbers do not
    // pass through one.
    garden.Worth = 18446744073709551615ull;
    garden.Position = {1.5f, -2};
    garden.Seeds = {{3, Fruit::Fig}};
    garden.Rows = {{7, true}};
    std::string text = ToJson(MakeValue(garden)), error;
    EXPECT_EQ(text, R"({"Name":"A \"quoted\" ü","Size":0.1,"Worth":18446744073709551615,"Place":"1.5;-2",)"
                    R"("Seeds":[{"Count":3,"Kind":"Fig"}],"Stock":{"Pear":1},"Rows":[{"Key":7,"Value":true}]})");
    Garden back;
    ASSERT_TRUE(ReadValue(ParseJson(text, error), back)) << error;
    // Comparing the texts covers all listed fields, so Garden needs no comparison operator.
    EXPECT_EQ(ToJson(MakeValue(back)), text);
}

TEST(Fields, KeepsFieldsIfTheDataIsInvalid) {
    Garden garden;
    std::string error;
    Value data =
        ParseJson(R"({"Size":"wide","Worth":-1,"Seeds":[{"Count":9999999999}],"Stock":{"Fig":2},"Other":1})", error);
    // Unusable entries and the unknown key do not make the whole call fail.
    ASSERT_TRUE(ReadValue(data, garden)) << error;
    EXPECT_EQ(garden.Size, 0.1f);
    EXPECT_EQ(garden.Worth, 0u);
    // The seed is still created, but 9999999999 exceeds a 32-bit int, so Count keeps its default.
    ASSERT_EQ(garden.Seeds.size(), 1u);
    EXPECT_EQ(garden.Seeds[0].Count, 1);
    EXPECT_EQ(garden.Stock, (std::map<Fruit, int>{{Fruit::Pear, 1}, {Fruit::Fig, 2}})) << "maps are merged";
}
