#pragma once

// Branches of abilities to which several files refer. They are indices of Evolutions.
namespace HealingBranch {
enum { Sparkling, FirstSip, GrowthSpurt };
}
namespace SupplyPlaneBranch {
enum { Shoes, GrowthTonic, IceCream };
}
