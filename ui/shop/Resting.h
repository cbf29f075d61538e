#pragma once
#include "engine/screen/Box.h"
#include "engine/screen/Button.h"
#include "engine/world/Object.h"
#include "engine/world/Ref.h"

// While it lives, a button rests, grey: nobody means it again before he has seen what it has brought.
class Resting {
public:
    explicit Resting(Object& button) : button(button) { Set(true); }
    ~Resting() {
        if (button) Set(false);
    }
    Resting(const Resting&) = delete;
    Resting& operator=(const Resting&) = delete;

private:
    void Set(bool rests) {
        button->Get<Button>()->Interactable = !rests;
        button->Get<Box>()->Grey = rests;
    }

    Ref<Object> button;
};
