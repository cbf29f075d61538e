#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "panels/RecordView.h"

// Updates the icon and label of a button that normally shows an ad. Members and players with a free ticket see a label
// such as "Free". The icon shows an ad or a ticket, and is hidden for members.
class ButtonFreeTicketStatus : public RecordView<> {
public:
    Image* iconFreeTicket = nullptr;
    Text* freeText = nullptr;
    // Label for members and players with a ticket. {0} is the default text, as in "Free {0}".
    std::string freeTerm = "FREE";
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
