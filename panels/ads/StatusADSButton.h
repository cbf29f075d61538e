#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "panels/RecordView.h"

// What a button says that an ad pays for: an ad or a free ticket stands beside its text; members read that it is free.
class StatusADSButton : public RecordView<> {
public:
    Image* adsImage = nullptr;
    Text *freeText = nullptr, *defaultText = nullptr;  // the second gives way to the first, if it is there
    FIELDS(adsImage, freeText, defaultText)

protected:
    void Redraw() override;
};
