#pragma once
#include "engine/device/Language.h"
#include "engine/world/Object.h"
#include "save/DatasaveManager.h"

// Base class for components that display data from the saved game. Calls Redraw() when the component appears. While the
// component is visible, also calls Redraw() when the saved game or the language changes. Panels call Redraw()
// themselves when they open.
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
    // Redraws immediately and then every second. For components that also depend on the current time.
    Routine RedrawEverySecond() {
        for (;; co_await Seconds(1)) Redraw();
    }

private:
    void RedrawIfVisible() {
        if (this->IsActive()) Redraw();
    }
};
