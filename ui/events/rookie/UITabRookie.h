#pragma once
#include "engine/screen/Text.h"

// A tab for one day of the rookie board.
class UITabRookie : public Component {
public:
    Text* txtNumber = nullptr;
    Object *objActive = nullptr, *objLock = nullptr;
    FIELDS(txtNumber, objActive, objLock)
    ACTIONS(OnClick)

    // Sets the day of the tab, where 0 is the first day. The tab is locked until that day.
    void Set(int shownDay, bool isSelected);
    void OnClick();
    int GetDay() const { return index; }

private:
    int index = 0;
};
