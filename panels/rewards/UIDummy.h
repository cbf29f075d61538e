#pragma once
#include "content/Loot.h"
#include "engine/screen/Image.h"

// The icon of a currency that bursts out of somewhere, gathers with the others again, and flies into its counter.
class UIDummy : public Component {
public:
    Image* visual = nullptr;
    FIELDS(visual)

    void Set(CurrencyType type) { visual->SetPicture("Icon/" + NameOf(type)); }
    // Calls back when it arrives, and is gone.
    void Loot(Point origin, Object& target, std::function<void()> callback);
    // The same with one hop to the side, in exactly so many seconds.
    void FlyInHop(Point origin, Object& target, float duration, std::function<void()> callback);

private:
    Routine FlyTo(Ref<Object> target, std::function<void()> callback);
    Routine FlyInHopTo(Ref<Object> target, float duration, std::function<void()> callback);
};
