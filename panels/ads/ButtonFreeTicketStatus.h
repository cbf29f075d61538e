#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "panels/RecordView.h"

// Relabels a button that an ad pays for: members read that it is free, holders of a ticket read it beside the ticket
// that the tap will take. The template AdFace is a ready icon and label: face AdFace "Claim".
class ButtonFreeTicketStatus : public RecordView<> {
public:
    Image* iconFreeTicket = nullptr;
    Text* freeText = nullptr;
    std::string freeTerm = "FREE";  // what they read; {0} is the button's own text: "Free {0}"
    std::string defaultSprite = "Icon/Ads";
    FIELDS(iconFreeTicket, freeText, freeTerm, defaultSprite)

    // The button's own text, finished, in place of the term of its template.
    void SetDefaultText(std::string text);

protected:
    void OnWake() override;
    void Redraw() override;

private:
    std::string defaultTerm, defaultText;
};
