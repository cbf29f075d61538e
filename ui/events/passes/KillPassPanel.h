#pragma once
#include "engine/screen/Text.h"
#include "panels/UIView.h"
#include "ui/events/passes/KillPassSpec.h"

// The panel of the battle pass or the hero pass. Shows a countdown. Closes when the event period of the pass ends, even
// if the next period starts immediately.
class KillPassPanel : public UIBackableView {
public:
    Text* txtTime = nullptr;
    FIELDS_AFTER(UIBackableView, txtTime)

    // Returns the pass. Valid only after Show().
    const KillPassSpec& Spec() const { return *spec; }
    void Show() override;

protected:
    void OnWake() override;

private:
    Routine CountDown();
    void OnEventPeriodEnded(GameEvent event);
    void CloseAfterEnd();

    std::optional<KillPassSpec> spec;
};
