#pragma once

// Nobody is asked to do what he cannot pay for. These give what is lacking, and each only once: a lesson that is broken
// off begins again, and would else be a spring of coins.
namespace Supplies {

// A key for the royal chest.
void GrantRoyalChestKey();
// The price and the copies of the chosen hero's next star, if he has one to get.
void GrantNextStarPrice();
// Whether he can pay for what makes the chosen hero stronger next.
bool CanUpgradeHero();

}  // namespace Supplies
