#pragma once
#include "content/store/Offer.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "engine/view/Puppet.h"

// Displays an offer on a card or in a pop-up. Each template contains only some of these parts.
class OfferView : public Component {
public:
    OfferType type = OfferType::None;
    Object* back = nullptr;  // background; its style is "offer" + type
    Text* txtName = nullptr;
    Image* imgArt = nullptr;
    Puppet* figure = nullptr;  // hero or pet in the offer; replaces the picture
    Object* lootContent = nullptr;
    Object* Premium = nullptr;                     // label of the battle pass, displayed after its rewards
    Text *txtPrice = nullptr, *txtCost = nullptr;  // price with and without the discount
    Text *txtSale = nullptr, *txtXValue = nullptr, *txtLimit = nullptr;
    Text* txtTime = nullptr;
    Object* objTime = nullptr;  // hidden if the offer has no end
    bool isPack = false;        // always shows the value as "X5", never as "500%"
    bool listsFigure = true;    // whether the rewards include the hero or pet that `figure` shows
    FIELDS(type, back, txtName, imgArt, figure, lootContent, Premium, txtPrice, txtCost, txtSale, txtXValue, txtLimit,
           txtTime, objTime, isPack, listsFigure)

    // Shows an offer that is available to the player.
    void ShowOffer(OfferType offer);
    void ShowRemainingTime();
    const OfferEntity& GetOfferData() const { return Base::Offer[type]; }

protected:
    void OnDisable() override { valueFormat.reset(); }

private:
    // Shows the hero or pet in the offer. If there is none, shows the offer's own picture.
    void ShowPicture();
    void ShowRewards();
    void ShowPassLabelAfterRewards();
    void ShowPrice();
    void ShowValueMultiplier();
    void ShowPurchaseLimit();
    // Returns the time until the offer ends, or nullopt if it has no end.
    std::optional<TimeSpan> FindTimeLeft() const;

    enum class ValueFormat { Factor, Percentage };  // "X3" or "300%"
    std::optional<ValueFormat> valueFormat;         // chosen when the offer appears; empty until then
};
