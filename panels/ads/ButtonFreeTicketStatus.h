#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "panels/RecordView.h"

// Updates the icon and label of a button that normally shows an ad. Players with a subscription or a free ticket do not
// have to watch the ad, and see a label such as "Free". The icon shows an ad or a ticket. It is hidden for subscribers.
class ButtonFreeTicketStatus : public RecordView<> {
public:
    Image* iconFreeTicket = nullptr;
    Text* freeText = nullptr;
    // Translation key of the label for subscribers and for players with a free ticket. If the translation contains {0},
    // the label for all other players is inserted there, as in "Free {0}".
    std::string freeTerm = "FREE";
    std::string defaultSprite = "Icon/Ads";
    FIELDS(iconFreeTicket, freeText, freeTerm, defaultSprite)

    // Sets the label for players who have to watch an ad. `text` is already translated.
    void SetLabelForAd(std::string text);

protected:
    void OnWake() override;
    void Redraw() override;

private:
    std::string defaultTerm, defaultText;
};
