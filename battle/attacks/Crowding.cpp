// Draws explosions and lightning smaller while there are many of them, so that they do not merge.
#include <deque>
#include <map>

#include "engine/base/Time.h"
#include "engine/world/Object.h"

namespace {
// A part of an explosion. It is smaller if several parts with the same name have appeared just before. Examples
// in a template:
//
//     effect   Crowding  particles=Bang
//     bolt     Crowding interval=.8 scaleInCrowd=.5;.6  Lightning
class Crowding : public Component {
public:
    float Interval = .2f;  // seconds for which an earlier part counts
    Vec ScaleInCrowd{.6f, .6f};
    FIELDS(Interval, ScaleInCrowd)

private:
    void OnWake() override { normalScale = Owner().Scale; }

    void OnEnable() override {
        constexpr size_t maxLargeParts = 3;
        static std::map<std::string, std::deque<double>, std::less<>> recentTimes;
        std::deque<double>& times = recentTimes[Owner().Name];
        const double now = Time::Now();
        std::erase_if(times, [this, now](double time) { return time > now || time < now - Interval; });
        times.push_back(now);
        const bool isInCrowd = times.size() > maxLargeParts;
        Owner().Scale = isInCrowd ? normalScale.ScaledBy(ScaleInCrowd) : normalScale;
    }

    Vec normalScale;
};
COMPONENT(Crowding);
}  // namespace
