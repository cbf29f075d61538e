/*
 * Translates evolution names into the numeric indexes that AbilityModel::AcceptEvolution() takes,
 * so tests can state their picks in words. The names are read from left to right; each is looked
 * up in the row for the given ability, and its position there becomes the index. A name that is
 * absent from the row passes only if it is "Ultimate", which has its own constant instead of a
 * position.
 */
#pragma once
#include <gtest/gtest.h>

#include <algorithm>
#include <sstream>

#include "content/Content.h"
#include "save/run/Ability.h"

// Adds evolutions of an ability. `branches` contains their names, separated by spaces, such as "Icy Ultimate".
inline void AddEvolutions(AbilityModel& picks, AbilityType type, const std::string& branches) {
    // The order within a row is significant, because the position is the value passed on. The same
    // word can therefore mean different indexes: "Icy" is 0 for EnergyBlade but 2 for
    // ShieldCaptain. Reordering a row silently changes what the tests pick. The table is built
    // once, on the first call.
    static const std::map<AbilityType, std::vector<std::string>> namesOfAbilities{
        {AbilityType::ShotGun, {"Wider", "Twice", "Piercing"}},
        {AbilityType::EnergyBlade, {"Icy", "FourWays", "Returning"}},
        {AbilityType::MegaPunch, {"Backwards", "Pushing", "Larger"}},
        {AbilityType::ShieldCaptain, {"Growing", "Fiery", "Icy"}},
        {AbilityType::StickWukong, {"BigBlow", "Fiery", "Icy"}},
        {AbilityType::ThorForce, {"Longer", "Twin", "Stunning"}},
        {AbilityType::BatShuriken, {"Exploding", "Piercing", "MoreTargets"}},
        {AbilityType::Provision, {"Shoes", "Tonic", "IceCream"}},
        {AbilityType::AirBomb, {"Returning", "Mines", "Sooner"}},
        {AbilityType::ThrowKnife, {"Fiery", "Icy", "Larger"}},
        {AbilityType::ExplodeSword, {"Icy", "Fiery", "Larger"}},
        {AbilityType::Xray, {"Icy", "Longer", "Pushing"}},
        {AbilityType::SubJutsu, {"Exploding", "Icy", "Twin"}},
        {AbilityType::BlackHole, {"Longer", "Larger", "Collecting"}},
        {AbilityType::Giantization, {"Quick", "Strong", "Whirling"}},
        {AbilityType::Dead, {"Slowing", "Burning", "Larger"}},
        {AbilityType::Shield, {"Quick", "Longer", "Prickly"}},
        {AbilityType::Amulet, {"Warding", "Quick", "Whirling"}},
        {AbilityType::Lighting, {"Stunning", "Sooner", "Bursting"}},
        {AbilityType::Electricity, {"Pushing", "Larger", "Stunning"}},
        {AbilityType::FireExplode, {"Twice", "Larger", "Burning"}},
        {AbilityType::Ice, {"Slippery", "Larger", "Pushing"}},
        {AbilityType::FireFoot, {"Quick", "Longer", "Larger"}},
        {AbilityType::Bomb, {"Icy", "Larger", "Burning"}},
        {AbilityType::Meteorite, {"Icy", "Larger", "More"}},
        {AbilityType::Rocket, {"More", "Burning", "Larger"}},
        {AbilityType::Wisp, {"Larger", "Quick", "Burning"}},
        {AbilityType::MaxEnergyBullet, {"ThreeWays", "Piercing", "More"}},
        {AbilityType::ThorLightingRing, {"Growing", "Larger", "SecondRing"}},
        {AbilityType::GokuKamehameha, {"Burning", "Sooner", "Slowing"}},
        {AbilityType::SelenaWisp, {"Larger", "Fiery", "Returning"}},
        {AbilityType::IronmanLazer, {"Growing", "Farther", "Slowing"}},
        {AbilityType::WukongCyclone, {"Burning", "Sparking", "Quick"}},
        {AbilityType::BatmanBoomerang, {"Fiery", "More", "Larger"}},
        {AbilityType::ChristmasTree, {"Icy", "More", "Fiery"}},
        {AbilityType::HulkForce, {"Crescendo", "Aftershock", "Stunning"}},
        {AbilityType::GundamDrone, {"Piercing", "Critical", "Slowing"}},
        {AbilityType::YasuoSlash, {"Wider", "Echoing", "Tornado"}},
        {AbilityType::AngelJudgment, {"More", "Sooner", "Matrix"}},
        {AbilityType::BlueSpace, {"More", "Icy", "Burning"}},
        {AbilityType::TidalWaves, {"Farther", "Sooner", "Larger"}},
        {AbilityType::LightingBall, {"Stunning", "Sooner", "MoreJumps"}},
    };
    // Extraction skips any run of whitespace, so an empty string adds nothing and repeated spaces
    // do no harm.
    std::istringstream remainingNames(branches);
    for (std::string name; remainingNames >> name;) {
        // Throws std::out_of_range if the ability has no row, but only once there is a name to
        // look up.
        auto& evolutionNames = namesOfAbilities.at(type);
        auto found = std::ranges::find(evolutionNames, name);
        // A failed assertion returns from this function only. Names before the wrong one have
        // already been accepted, and the calling test goes on unless it checks for fatal failures.
        ASSERT_TRUE(found != evolutionNames.end() || name == "Ultimate")
            << GetEnumName(type) << " has no branch " << name;
        // For ShieldCaptain, "Icy Ultimate" leads to two calls: first with index 2, then with
        // AbilityModel::Ultimate, since the search for the second name reaches the end of the row.
        picks.AcceptEvolution(
            int(type), found == evolutionNames.end() ? AbilityModel::Ultimate : int(found - evolutionNames.begin()));
    }
}
