// Draws explosions smaller while there are many of them, so that they do not merge into one large cloud.
#include <deque>
#include <map>

#include "engine/base/Time.h"
#include "engine/world/Object.h"

namespace {
// A part of an explosion. It is smaller if several parts with the same name have appeared just before. Example of a
// line in a template:
//
//     effect   Crowding  particles=Bang
class Crowding : public Component {
    void OnWake() override { normalScale = Owner().Scale; }

    void OnEnable() override {
        constexpr size_t maxLargeParts = 3;
        constexpr double interval = .2;  // seconds
        constexpr float scaleInCrowd = .6f;
        static std::map<std::string, std::deque<double>, std::less<>> recentTimes;
        std::deque<double>& times = recentTimes[Owner().Name];
        const double now = Time::Now();
        std::erase_if(times, [now](double time) { return time > now || time < now - interval; });
        times.push_back(now);
        Owner().Scale = normalScale * (times.size() > maxLargeParts ? scaleInCrowd : 1);
    }

    Vec normalScale;
};
COMPONENT(Crowding);
}  // namespace
