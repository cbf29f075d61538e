#include "engine/script/TappableButtons.h"

#include "engine/screen/Button.h"
#include "engine/script/Hands.h"
#include "engine/script/Names.h"

std::vector<TappableButton> FindTappableButtons() {
    std::vector<TappableButton> buttons;
    for (const VisibleBox& box : Screens::GetVisibleUiBoxes()) {
        const Object& object = box.SourceBox->Owner();
        if (!object.GetComponent<Button>()) continue;
        const VisibleBox tapTarget = Script::GetBoxWithTappableCenter(box);
        const bool isTappable = Script::GetReasonTapWouldFail(tapTarget).empty();
        if (isTappable)
            buttons.push_back({.Path = Script::GetObjectPath(object), .TapPosition = tapTarget.GetCenter()});
    }
    return buttons;
}

std::string JoinPaths(const std::vector<TappableButton>& buttons) {
    std::string paths;
    for (const TappableButton& button : buttons) paths += " " + button.Path;
    return paths;
}
