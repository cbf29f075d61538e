/*
 * Puts one saved bingo cell on screen: its number, and a stamp once claimed.
 */
#include "ui/events/bingo/CardNumberView.h"

#include "save/events/Bingo.h"

COMPONENT(CardNumberView);

void CardNumberView::ShowCell(const BingoItemSave& cell) {
    valueText->SetText(std::to_string(cell.Id));
    blockFrame->SetActive(cell.ISClaimed);
}
