#pragma once
#include "engine/device/Language.h"
#include "engine/world/Object.h"
#include "save/DatasaveManager.h"

// Base class for components that display the player's records. It calls Redraw() when the component appears, and when
// any record or the language changes while the component is visible. Panels call Redraw() themselves when they open.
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
    // Redraws at once and then every second. For displays that also depend on the current time.
    Routine RedrawEverySecond() {
        for (;; co_await Seconds(1)) Redraw();
    }

private:
    void RedrawIfVisible() {
        if (this->IsActive()) Redraw();
    }
};
