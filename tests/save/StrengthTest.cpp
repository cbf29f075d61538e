/*
 * Checks how the hero's damage, health and speed result from table values, level, stars, an
 * artifact, a pet and a set of equipment. The first test adds one source after another to the same
 * profile and compares each total with the sum so far, so the order of its steps matters. Expected
 * values are computed from the game's tables instead of being written as constants.
 */
#include "save/player/Strength.h"

#include "content/progression/Pet.h"
#include "content/progression/Rarity.h"
#include "save/Tuning.h"
#include "save/player/Artifact.h"
#include "save/player/Hero.h"
#include "save/player/Pets.h"
#include "save/player/Skins.h"
#include "save/player/Stats.h"
#include "tests/support/Profile.h"

class StrengthTest : public Profile {};

TEST_F(StrengthTest, LevelStarsArtifactAndPetIncreaseStats) {
    using namespace DamageUtils;
    auto& hero = Base::Hero[0];
    EXPECT_FLOAT_EQ(GetDamageHero(), hero.Dmg * GetBonusStat(Stat::PerDmg))
        << "at level 0, damage must come from the table";
    // The factors before any star, artifact or pet; the sums below build on them.
    float plain = GetBonusStat(Stat::PerDmg), plainHp = GetBonusStat(Stat::PerHp);

    Save::Skin.FindHero(0)->Level = 3;
    // Levels multiply: a PerDmg of 0.1 at level 3 gives 1.3 times the table's damage.
    EXPECT_FLOAT_EQ(GetDamageHero(), hero.Dmg * (1 + 3 * hero.PerDmg) * plain);
    EXPECT_FLOAT_EQ(GetMaxHpHero(), hero.Hp * (1 + 3 * hero.PerHp) * plainHp);

    Save::Skin.FindHero(0)->Star = 2;  // the first star increases health, and the second star increases damage
    float star = hero.Stars[1].Value;
    EXPECT_FLOAT_EQ(GetBonusStat(Stat::PerDmg), plain + star);

    int artifact = Utils::GetIdArtifact(ArtifactBuffType::Damage);
    Save::Artifact.LevelUp(artifact);
    float artifactBonus = Utils::GetPercentBuffArtifact(artifact, 1);
    EXPECT_GT(artifactBonus, 0);
    EXPECT_FLOAT_EQ(GetBonusStat(Stat::PerDmg), plain + star + artifactBonus);
    // The damage artifact must not change the health factor, which has gained just the first star.
    EXPECT_FLOAT_EQ(GetBonusStat(Stat::PerHp), plainHp + hero.Stars[0].Value);

    Save::Pet.Open(0, false).Level = 2;
    Save::Hero.SetPet(0);
    float pet = PetUtils::GetStatMul(0, 2, Stat::PerDmg);
    // The pet table holds percentages: a base of 10 plus 2 per level gives 0.14 at level 2.
    EXPECT_FLOAT_EQ(pet, (Base::Pet[0].BaseStat(Stat::PerDmg) + 2 * Base::Pet[0].PerLevelUpStat(Stat::PerDmg)) / 100);
    EXPECT_FLOAT_EQ(GetBonusStat(Stat::PerDmg), plain + star + artifactBonus + pet);
    EXPECT_EQ(PetUtils::GetStatMul(-1, 5, Stat::PerDmg), 0);
}

TEST_F(StrengthTest, SpeedStarMultipliesTheArtifactBonus) {
    auto& hero = Base::Hero[0];
    int artifact = Utils::GetIdArtifact(ArtifactBuffType::Speed);
    Save::Artifact.LevelUp(artifact);
    float artifactBonus = Utils::GetPercentBuffArtifact(artifact, 1);
    ASSERT_GT(artifactBonus, 0);
    // Reaches the full number of stars, so the test need not know which one raises the speed.
    Save::Skin.FindHero(0)->Star = int(hero.Stars.size());
    float star = Utils::StarStat(0).at(StarType::MoveSpeed).Value;
    // The factors multiply: 10% and 20% give 1.32, not 1.3.
    EXPECT_FLOAT_EQ(DamageUtils::GetHeroStats(hero).SpeedMove, hero.SpeedMove * (1 + artifactBonus) * (1 + star));
}

TEST_F(StrengthTest, SetBonusRequiresFourEpicPieces) {
    int worn = 0;
    for (auto& row : Base::Equipment) {
        // Skips slots that are already filled, because a second piece of the same type would not
        // add to the set.
        if (row.SetEquipment != SetEquipmentType::Super || Save::Hero.Equipments.contains(row.Type)) continue;
        if (worn == 4) break;
        worn++;
        int piece = Save::Equipment.Open(row.Id, RarityEquipment::Epic, 0).Id;
        Save::Hero.Equip(row.Type, piece);
    }
    ASSERT_EQ(SetEquipmentUtils::GetAmountTypeAbility(SetEquipmentType::Super), 4);
    EXPECT_FLOAT_EQ(SetEquipmentUtils::GetBonusStat(Stat::PerDmg), Tuning().Super4_IncreaseDmg / 100);
    EXPECT_EQ(SetEquipmentUtils::GetBonusStat(Stat::PerHp), 0);
    // Three epic pieces remain, so the bonus must vanish entirely, not shrink.
    Save::Equipment.FindEquipment(Save::Hero.Equipments.begin()->second)->Rarity = RarityEquipment::Rare;
    EXPECT_EQ(SetEquipmentUtils::GetBonusStat(Stat::PerDmg), 0);
}
