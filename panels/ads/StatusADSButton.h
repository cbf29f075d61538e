#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"

// What a button says that an ad pays for: an ad or a free ticket stands beside its text; members read that it is free.
class StatusADSButton : public Component {
public:
    Image* adsImage = nullptr;
    Text *freeText = nullptr, *defaultText = nullptr;  // the second gives way to the first, if it is there
    FIELDS(adsImage, freeText, defaultText)

protected:
    void OnWake() override;
    void OnEnable() override { CheckButton(); }

private:
    void CheckButton();
};
