#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "panels/RecordView.h"

// Updates the label of a button that costs an ad. Shows an ad or ticket icon, or that the button is free for members.
class StatusADSButton : public RecordView<> {
public:
    Image* adsImage = nullptr;
    Text *freeText = nullptr, *defaultText = nullptr;  // members see `freeText` instead of the optional `defaultText`
    FIELDS(adsImage, freeText, defaultText)

protected:
    void Redraw() override;
};
