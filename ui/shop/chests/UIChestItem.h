#pragma once
#include "engine/screen/Text.h"
#include "panels/RecordView.h"
#include "panels/ads/ButtonFreeTicketStatus.h"
#include "save/player/Chests.h"

// A chest in the shop. The player opens it with a key, with diamonds or, a few times per day, for free.
class UIChestItem : public RecordView<> {
public:
    ChestType type = ChestType::Silver;
    Object *objKey = nullptr, *objGem = nullptr;  // the price: a key or diamonds
    Text *txtKey = nullptr, *txtGem = nullptr;
    Object* objNoti = nullptr;               // notification dot on the price; visible if the player can pay
    Object* objFree = nullptr;               // button for a free opening
    ButtonFreeTicketStatus* face = nullptr;  // label of `objFree`: the number of free openings
    Object* iconNoti = nullptr;              // notification dot on `objFree`
    Text* txtWait = nullptr;                 // time until new free openings; visible if none is left
    Text *txtDesc = nullptr, *txtBonus = nullptr;
    FIELDS(type, objKey, objGem, objFree, objNoti, iconNoti, txtKey, txtGem, txtDesc, txtBonus, face, txtWait)
    ACTIONS(OnClick, OnAdClick, OnClickInfo)

    // Opens the chest for a key or diamonds.
    void OnClick();
    // Opens the chest for free. The player has to watch an ad, unless a membership or a ticket replaces it.
    void OnAdClick();
    void OnClickInfo();

private:
    void OnEnable() override { RunWhileActive(RedrawEverySecond(), Segment::Real); }
    void Redraw() override;
    Object& PaymentDot() const { return *objNoti; }
    Object& FreeOpeningDot() const { return *iconNoti; }
    ButtonFreeTicketStatus& FreeOpeningLabel() const { return *face; }
    void ShowPrice();
    void ShowOpeningsUntilSpecialChest();
    void ShowFreeOpenings();
    CurrencyType GetKeyType() const;
    // Returns the price: one key if the player has any, diamonds otherwise.
    CurrencyData GetPrice() const;
};
