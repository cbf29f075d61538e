#pragma once
#include "content/store/Offer.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "engine/view/Puppet.h"

// What every card and pop-up says of an offer. Each has only some of these parts.
class OfferView : public Component {
public:
    OfferType type = OfferType::None;
    Object* back = nullptr;  // takes the style offer<Type>
    Text* txtName = nullptr;
    Image* imgArt = nullptr;
    Puppet* figure = nullptr;  // the hero or pet that it brings, in the place of the picture
    Object* lootContent = nullptr;
    Object* Premium = nullptr;                     // stands after the rewards of the pass's offer
    Text *txtPrice = nullptr, *txtCost = nullptr;  // now, and before the cut
    Text *txtSale = nullptr, *txtXValue = nullptr, *txtLimit = nullptr;
    Text* txtTime = nullptr;
    Object* objTime = nullptr;  // not for an offer without an end
    bool isPack = false;        // its value always reads "X5", never "500%"
    FIELDS(type, back, txtName, imgArt, figure, lootContent, Premium, txtPrice, txtCost, txtSale, txtXValue, txtLimit,
           txtTime, objTime, isPack)

    // Shows an offer that the player has been made.
    void Set(OfferType offer);
    // Writes what is left of its time.
    void ShowTime();
    const OfferEntity& GetRow() const { return Base::Offer[type]; }

protected:
    void OnDisable() override { showsFactor.reset(); }

private:
    void ShowFigure();
    void ShowRewards();

    std::optional<bool> showsFactor;  // "X3" in place of "300%", for as long as it is seen
};
