#pragma once
#include "engine/screen/Text.h"

// The tab of one day on the rookie board.
class UITabRookie : public Component {
public:
    Text* txtNumber = nullptr;
    Object *objActive = nullptr, *objLock = nullptr;
    FIELDS(txtNumber, objActive, objLock)
    ACTIONS(OnClick)

    // Stands for that day, counted from 0. It is locked until the day has come.
    void Set(int day, bool isChosen);
    void OnClick();
    int GetDay() const { return index; }

private:
    int index = 0;
};
