#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "panels/RecordView.h"

// Updates the label of a button that normally shows an ad. Members see that the button is free. Other players see the
// icon of an ad or, if they have one, of a free ticket.
class StatusADSButton : public RecordView<> {
public:
    Image* adsImage = nullptr;
    Text *freeText = nullptr, *defaultText = nullptr;  // members see `freeText` instead of the optional `defaultText`
    FIELDS(adsImage, freeText, defaultText)

protected:
    void Redraw() override;
};
