#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "panels/RecordView.h"

// Updates the label of a button that costs an ad. Members see that it is free. Players with a free ticket see the
// ticket that a tap will spend. The template AdFace provides the icon and the label: face AdFace "Claim".
class ButtonFreeTicketStatus : public RecordView<> {
public:
    Image* iconFreeTicket = nullptr;
    Text* freeText = nullptr;
    std::string freeTerm = "FREE";  // label for members and ticket holders; {0} = the default text, as in "Free {0}"
    std::string defaultSprite = "Icon/Ads";
    FIELDS(iconFreeTicket, freeText, freeTerm, defaultSprite)

    // Sets a translated default text, which replaces the term of the template.
    void SetDefaultText(std::string text);

protected:
    void OnWake() override;
    void Redraw() override;

private:
    std::string defaultTerm, defaultText;
};
