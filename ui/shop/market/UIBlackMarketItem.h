#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "save/store/BlackMarket.h"

// ID of the ad placement in the black market.
inline constexpr const char* R_BlackMarket = "R_BlackMarket";

class UIBlackMarketItem : public Component {
public:
    Object* goods = nullptr;
    Text* tmpPrice = nullptr;
    Image* imgIconPrice = nullptr;
    Object *ads = nullptr, *price = nullptr, *soldOut = nullptr;
    FIELDS(goods, tmpPrice, imgIconPrice, ads, price, soldOut)
    ACTIONS(ClickBuy)

    void SetView(const BlackMarketItemSave& shownItem);
    // Shows an ad, or asks whether the player wants to pay.
    void ClickBuy();

private:
    BlackMarketItemSave itemSave;
};
