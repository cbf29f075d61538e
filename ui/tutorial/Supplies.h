#pragma once

// Nobody is asked to do what he cannot pay for. These give only what is lacking, so a tutorial that begins again gives
// nothing twice.
namespace Supplies {

// A key for the royal chest.
void ForChest();
// The price and the copies of the chosen hero's next star, if he has one to get.
void ForStar();

}  // namespace Supplies
