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
    Object* Premium = nullptr;
    Text *txtPrice = nullptr, *txtCost = nullptr;
    Text *txtSale = nullptr, *txtXValue = nullptr, *txtLimit = nullptr;
    Text* txtTime = nullptr;
    Object* objTime = nullptr;  // hidden if the offer has no end
    bool isPack = false;        // always shows the value as "X5", never as "500%"
    bool listsFigure = true;    // whether the rewards include the hero or pet that `figure` shows
    FIELDS(type, back, txtName, imgArt, figure, lootContent, Premium, txtPrice, txtCost, txtSale, txtXValue, txtLimit,
           txtTime, objTime, isPack, listsFigure)

    // Shows an offer that is available to the player.
    void ShowOffer(OfferType offer);
    // Does nothing if the template does not show the time.
    void ShowRemainingTime();
    const OfferEntity& GetOfferData() const { return Base::Offer[type]; }

protected:
    void OnDisable() override { valueFormat.reset(); }

private:
    // Clear names for optional parts. They are nullptr if the template does not contain them.
    Puppet* FigureOfHeroOrPet() const { return figure; }
    Object* PassLabel() const { return Premium; }  // displayed after the rewards of the battle pass
    Text* PriceBeforeDiscount() const { return txtCost; }
    Text* Discount() const { return txtSale; }
    Text* ValueMultiplier() const { return txtXValue; }
    Text* PurchaseLimit() const { return txtLimit; }
    Object* Clock() const { return objTime; }

    // Shows the hero or pet in the offer. If there is none, shows the offer's own picture.
    void ShowPicture();
    void ShowRewards();
    void ShowPrice();
    void ShowPurchaseLimit();
    // Chooses at random how this view displays the value, unless it has already done so.
    void ChooseValueFormat();
    // Returns for example "X5" or "500%".
    std::string GetValueMultiplierText() const;
    // Returns the time until the offer ends, or nullopt if it has no end.
    std::optional<TimeSpan> FindTimeLeft() const;

    enum class ValueFormat { Factor, Percentage };  // "X3" or "300%"
    std::optional<ValueFormat> valueFormat;         // chosen when the offer appears; empty until then
};
