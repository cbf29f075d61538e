// Draws explosions and lightning smaller while there are many of them, so that they do not merge.
#include <deque>
#include <map>

#include "engine/base/Time.h"
#include "engine/world/Object.h"

namespace {
// A part of an explosion. It is smaller if several large parts with the same name have appeared just before. Examples
// in a template:
//
//     effect   Crowding  particles=Bang
//     bolt     Crowding interval=.8 scaleInCrowd=.7;.65  Lightning
class Crowding : public Component {
public:
    float Interval = .4f;  // seconds for which an earlier part counts
    Vec ScaleInCrowd{.6f, .6f};
    FIELDS(Interval, ScaleInCrowd)

private:
    void OnWake() override { normalScale = Owner().Scale; }

    void OnEnable() override {
        constexpr size_t maxLargeParts = 3;
        static std::map<std::string, std::deque<double>, std::less<>> timesOfLargeParts;
        std::deque<double>& times = timesOfLargeParts[Owner().Name];
        const double now = Time::Now();
        std::erase_if(times, [this, now](double time) { return time > now || time < now - Interval; });
        const bool isInCrowd = times.size() >= maxLargeParts;
        if (!isInCrowd) times.push_back(now);
        Owner().Scale = isInCrowd ? normalScale.ScaledBy(ScaleInCrowd) : normalScale;
    }

    Vec normalScale;
};
COMPONENT(Crowding);
}  // namespace
