#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "panels/RecordView.h"

// Updates the label of a button that costs an ad. For members, the label says that the button is free. For players with
// a free ticket, it shows the ticket. The template AdFace provides the icon and the label.
class ButtonFreeTicketStatus : public RecordView<> {
public:
    Image* iconFreeTicket = nullptr;
    Text* freeText = nullptr;
    std::string freeTerm = "FREE";  // label for members and ticket holders; {0} = the default text, as in "Free {0}"
    std::string defaultSprite = "Icon/Ads";
    FIELDS(iconFreeTicket, freeText, freeTerm, defaultSprite)

    // Sets the label for players without a membership or ticket. `text` is already translated.
    void SetDefaultText(std::string text);

protected:
    void OnWake() override;
    void Redraw() override;

private:
    std::string defaultTerm, defaultText;
};
