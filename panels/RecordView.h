#pragma once
#include "engine/device/Language.h"
#include "engine/world/Object.h"
#include "save/DatasaveManager.h"

// Whatever shows what the player's records say. It is redrawn when it appears, and whenever a record or the language
// has changed while it is seen: nobody names what he has to listen to. A panel redraws itself as it opens.
template <class Base = Component>
class RecordView : public Base {
protected:
    virtual void Redraw() = 0;

    void OnWake() override {
        Base::OnWake();
        this->Listen(On::RecordsChanged, &RecordView::RedrawIfVisible);
        this->Listen(On::LanguageChanged, &RecordView::RedrawIfVisible);
    }
    void OnEnable() override {
        Base::OnEnable();
        RedrawIfVisible();
    }
    // For what also comes with the time: redraws it at once, and each second.
    Routine RedrawEverySecond() {
        for (;; co_await Seconds(1)) Redraw();
    }

private:
    void RedrawIfVisible() {
        if (IsVisible()) Redraw();
    }
    bool IsVisible() const {
        if constexpr (requires { this->IsActive(); }) return this->IsActive();
        else return this->IsActive();
    }
};
