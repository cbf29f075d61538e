#pragma once
#include "engine/screen/Text.h"

struct BingoItemSave;

// A cell of the bingo card.
class CardNumberView : public Component {
public:
    Text* valueText = nullptr;
    Object* blockFrame = nullptr;  // stamp on a drawn number
    Object* lightTag = nullptr;
    FIELDS(valueText, blockFrame, lightTag)

    // Shows the cell's number and whether it has been drawn.
    void ShowCell(const BingoItemSave& cell);
    void SetLightFrame(bool isGlowing) { lightTag->SetActive(isGlowing); }
};
