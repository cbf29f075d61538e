#pragma once
#include "save/store/PurchaseProcess.h"

// Shows the goods of a purchase on the current screen: either in a pop-up, or as icons that fly into their counter.
// Does nothing for products without goods, such as a pass, because the screen that sells the pass shows it as unlocked.
void ShowPurchasedGoods(const PurchaseProcess& purchase);
