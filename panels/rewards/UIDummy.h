#pragma once
#include "content/Loot.h"
#include "engine/screen/Image.h"

// A currency icon that flies into its counter.
class UIDummy : public Component {
public:
    Image* visual = nullptr;
    FIELDS(visual)

    void Set(CurrencyType type) { visual->SetPicture("Icon/" + GetEnumName(type)); }
    // Jumps from `origin` to a random position nearby and back, and then flies to `target`, which takes a random time.
    // At the end, calls `onArrival` and releases the icon.
    void FlyToTarget(Point origin, Object& target, std::function<void()> onArrival);
    void Loot(Point origin, Object& target, std::function<void()> onArrival) {
        FlyToTarget(origin, target, std::move(onArrival));
    }
    // Jumps from `origin` to a random position nearby, and then flies to `target`. The animation takes `duration`
    // seconds. At the end, calls `onArrival` and releases the icon.
    void FlyToTargetWithin(float duration, Point origin, Object& target, std::function<void()> onArrival);

private:
    Routine BounceAndFlyTo(Ref<Object> target, std::function<void()> onArrival);
    Routine JumpAndFlyTo(Ref<Object> target, float duration, std::function<void()> onArrival);
};
