#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "panels/RecordView.h"

// Updates the label of a button that normally shows an ad. Players with a subscription see that the button is free.
// Other players see the icon of a free ticket if they have one, or else the icon of an ad.
class StatusADSButton : public RecordView<> {
public:
    Image* adsImage = nullptr;
    Text* freeText = nullptr;     // label for players with a subscription
    Text* defaultText = nullptr;  // label for all other players; nullptr = no label
    FIELDS(adsImage, freeText, defaultText)

protected:
    void Redraw() override;
};
