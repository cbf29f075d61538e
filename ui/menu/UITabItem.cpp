// A tab of the menu. The icon of the selected tab is larger than the others, and raised.
#include "engine/screen/Box.h"
#include "ui/menu/UIFixMenu.h"

void UITabItem::SetSelected(bool isSelected) {
    mask->SetActive(isSelected);
    txtName->Owner().SetActive(isSelected);
    const float startHighlight = highlight;
    const float targetHighlight = isSelected ? 1 : 0;
    highlightAnimation.Stop();
    highlightAnimation = Animate(Owner(), {.Seconds = .2f, .Curve = Ease::OutBack, .RealTime = true},
                                 [this, startHighlight, targetHighlight](float progress) {
                                     SetHighlightStrength(Lerp(startHighlight, targetHighlight, progress));
                                 });
}

void UITabItem::SetHighlightStrength(float newStrength) {
    constexpr float selectedScale = 1.35f;  // scale of the selected tab's icon
    constexpr float selectedOffset = 24;    // pixels by which the selected tab's icon is raised
    highlight = newStrength;
    icon->Scale = Vec{1, 1} * Lerp(1, selectedScale, highlight);
    icon->GetComponent<Box>()->Y = -selectedOffset * highlight;
}

COMPONENT(UITabItem);
