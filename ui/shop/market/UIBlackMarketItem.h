#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "save/store/BlackMarket.h"

// The placement of the black market's ads.
inline constexpr const char* R_BlackMarket = "R_BlackMarket";

// One entry of the black market's stock.
class UIBlackMarketItem : public Component {
public:
    Object* goods = nullptr;
    Text* tmpPrice = nullptr;
    Image* imgIconPrice = nullptr;
    Object *ads = nullptr, *price = nullptr, *soldOut = nullptr;
    FIELDS(goods, tmpPrice, imgIconPrice, ads, price, soldOut)
    ACTIONS(ClickBuy)

    void SetView(const BlackMarketItemSave& entry);
    // Shows its ad, or asks whether the player means to pay.
    void ClickBuy();

private:
    BlackMarketItemSave itemSave;
};
