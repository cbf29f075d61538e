#include "battle/fight/Hit.h"

#include <gtest/gtest.h>

TEST(Hit, RepeatedDamageRollsDoNotAccumulateTheCriticalBonus) {
    DamageData sure{.Value = 20, .RateCrit = 100, .DmgCrit = 150};
    for (int roll = 0; roll < 2; roll++) EXPECT_EQ(sure.GetRealValueDmg(), 30);
    EXPECT_TRUE(sure.IsCrit);
    sure.RateCrit = 0;
    sure.IsCrit = false;
    EXPECT_EQ(sure.GetRealValueDmg(), 20);
    EXPECT_FALSE(sure.IsCrit);
    // The value of a hit by a knife already contains the critical factor. `IsCrit` only marks the hit as critical.
    DamageData knife{.Value = 20, .IsCrit = true};
    EXPECT_EQ(knife.GetRealValueDmg(), 20);
    EXPECT_TRUE(knife.IsCrit);
}
