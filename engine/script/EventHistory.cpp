// The test script command `dump events`, which prints when each event was posted. Posts of the same event in several
// consecutive steps are a series, which is printed in one line:
//
//     1.50 s  HitEnemy x12 until 1.70 s
#include <algorithm>
#include <map>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Time.h"
#include "engine/script/Script.h"

namespace {
struct PostSeries {
    const EventBase* Event;
    long FirstStep, LastStep;
    long Count;
};

class EventHistory {
public:
    // Records the posts since the previous call. Called after each step of the game.
    void RecordStep(long step) {
        for (const EventBase* event : EventBase::GetAll()) {
            if (event->PostCount == 0) continue;
            long& recordedCount = recordedCounts[event];
            const long newPosts = event->PostCount - recordedCount;
            recordedCount = event->PostCount;
            if (newPosts > 0) AddPosts(*event, step, newPosts);
        }
    }

    void Print() const {
        for (const PostSeries& posts : series) {
            std::printf("%8.2f s  %s", ToSeconds(posts.FirstStep), posts.Event->Name.c_str());
            if (posts.Count > 1) std::printf(" x%ld", posts.Count);
            if (posts.LastStep > posts.FirstStep) std::printf(" until %.2f s", ToSeconds(posts.LastStep));
            std::printf("\n");
        }
    }

private:
    static double ToSeconds(long step) { return double(step) / Time::StepsPerSecond; }

    // Extends the latest series of the event, or begins a new one.
    void AddPosts(const EventBase& event, long step, long count) {
        const auto [latest, isFirst] = latestSeries.try_emplace(&event, series.size());
        const bool continuesSeries = !isFirst && series[latest->second].LastStep >= step - 1;
        if (continuesSeries) {
            series[latest->second].LastStep = step;
            series[latest->second].Count += count;
        } else {
            latest->second = series.size();
            series.push_back({.Event = &event, .FirstStep = step, .LastStep = step, .Count = count});
        }
    }

    std::vector<PostSeries> series;                   // in the order of their first posts
    std::map<const EventBase*, size_t> latestSeries;  // index in `series`
    std::map<const EventBase*, long> recordedCounts;  // all posts until the latest step
};

EventHistory history;
const ScriptCommand dump("dump events", "prints when each event was posted", [](ScriptWords&) { history.Print(); });
}  // namespace

void Script::RecordPostedEvents() { history.RecordStep(Time::SimulationStepCount()); }
