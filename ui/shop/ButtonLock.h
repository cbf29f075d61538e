#pragma once
#include "engine/screen/Box.h"
#include "engine/screen/Button.h"
#include "engine/world/Object.h"
#include "engine/world/Ref.h"

// Disables a button as long as this object exists. This lets the player see the result of a purchase before buying
// again.
class ButtonLock {
public:
    explicit ButtonLock(Object& button) : button(button) { SetLocked(true); }
    ~ButtonLock() {
        if (button) SetLocked(false);
    }
    ButtonLock(const ButtonLock&) = delete;
    ButtonLock& operator=(const ButtonLock&) = delete;

private:
    void SetLocked(bool isLocked) {
        button->GetComponent<Button>()->Interactable = !isLocked;
        button->GetComponent<Box>()->Grey = isLocked;
    }

    Ref<Object> button;
};
