#include "engine/world/Scheduler.h"

#include <array>
#include <memory>
#include <unordered_map>

#include "engine/base/Log.h"
#include "engine/world/Object.h"

namespace {
using Frame = std::coroutine_handle<Routine::Promise>;

// A tag with its number of pauses. Tags form a tree: "Hero/1" is the parent of "Hero/1/Pet".
struct Group {
    const Group* Above = nullptr;
    int Pauses = 0;
};

// Returns the group of a tag. Groups are never deleted, because a hold can outlive all other objects.
Group& GroupOf(const std::string& tag) {
    static auto& groups = *new std::unordered_map<std::string, Group>;
    auto [place, isNew] = groups.try_emplace(tag);
    Group& group = place->second;
    size_t slash = tag.rfind('/');
    if (isNew && slash != std::string::npos) group.Above = &GroupOf(tag.substr(0, slash));
    return group;
}

struct Running {
    uint64_t Id;
    Component* Owner;
    const Group* In = nullptr;  // null without a tag
    Scheduler::Lifetime Ends;
    std::vector<Frame> Frames;  // the routine, the routine for which it waits, and so on
    int Pauses = 0;
    bool Killed = false;
    bool Stepping = false;

    ~Running() { Clear(); }
    void Clear() {
        while (!Frames.empty()) {  // innermost routine first
            Frame f = Frames.back();
            Frames.pop_back();
            f.destroy();
        }
    }
};

std::array<std::vector<std::unique_ptr<Running>>, 4> segments;
std::unordered_map<uint64_t, Running*> byId;
uint64_t lastId = 0;

// Runs the routine until it waits or ends.
void Resume(Running& r) {
    r.Stepping = true;
    while (!r.Frames.empty() && !r.Killed) {
        Frame frame = r.Frames.back();
        try {
            frame.resume();
        } catch (const std::exception& e) {
            LogException("a routine of " + r.Owner->Type().Name + " ended early", e);
            r.Killed = true;
            break;
        }
        if (frame.done()) {
            r.Frames.pop_back();
            frame.destroy();
        } else if (Frame child = std::exchange(frame.promise().Child, nullptr)) {
            r.Frames.push_back(child);
        } else {
            break;
        }
    }
    r.Stepping = false;
    if (r.Killed) r.Clear();  // destroys local variables, which releases their holds
}

bool IsOver(const Running& r) { return r.Killed || r.Frames.empty(); }

bool IsPaused(const Group* group) {
    for (; group; group = group->Above)
        if (group->Pauses > 0) return true;
    return false;
}

bool IsPaused(const Running& r) { return r.Pauses > 0 || IsPaused(r.In); }

void Kill(Running& r) {
    r.Killed = true;
    if (!r.Stepping) r.Clear();
}

template <class F>
void ForAll(const F& visit) {
    for (auto& segment : segments)
        for (size_t i = 0; i < segment.size(); i++)
            if (segment[i] && !IsOver(*segment[i])) visit(*segment[i]);
}
}  // namespace

void Scheduler::Start(RoutineHandle& handle, Component& owner, Routine routine, Tag tag, Segment segment,
                      Lifetime lifetime) {
    handle.Kill();
    auto& list = segments[size_t(segment)];
    list.push_back(std::make_unique<Running>());
    Running& r = *list.back();
    r.Id = ++lastId;
    r.Owner = &owner;
    if (!tag.Text.empty()) r.In = &GroupOf(tag.Text);
    r.Ends = lifetime;
    r.Frames.push_back(std::exchange(routine.frame, nullptr));
    byId[r.Id] = &r;
    handle = RoutineHandle(r.Id);
    Resume(r);
}

void Scheduler::Update(Segment segment, double seconds) {
    auto& list = segments[size_t(segment)];
    size_t count = list.size();  // new routines have already run their first step
    for (size_t i = 0; i < count; i++) {
        Running& r = *list[i];
        if (IsOver(r) || IsPaused(r)) continue;
        auto& promise = r.Frames.back().promise();
        if (promise.Done) {
            if (!promise.Done()) continue;
            promise.Done = nullptr;
        } else if ((promise.Wait -= seconds) > 1e-6) {
            continue;
        }
        Resume(r);
    }
    std::erase_if(list, [](auto& r) {
        if (!IsOver(*r)) return false;
        byId.erase(r->Id);
        return true;
    });
}

void Scheduler::StopAll(Component& owner) {
    ForAll([&](Running& r) {
        if (r.Owner == &owner) Kill(r);
    });
}

void Scheduler::StopWhileEnabledRoutines(Component& owner) {
    ForAll([&](Running& r) {
        if (r.Owner == &owner && r.Ends == Lifetime::WhileEnabled) Kill(r);
    });
}

bool RoutineHandle::IsRunning() const {
    if (id == 0) return false;
    auto found = byId.find(id);
    return found != byId.end() && !IsOver(*found->second);
}

Hold RoutineHandle::Pause() const {
    if (!IsRunning()) return {};
    byId[id]->Pauses++;
    return Hold([id = id] {
        if (auto found = byId.find(id); found != byId.end()) found->second->Pauses--;
    });
}

void RoutineHandle::Kill() const {
    if (IsRunning()) ::Kill(*byId[id]);
}

namespace Routines {
// Also pauses the tags below this one, such as "Hero/1/Pet" for "Hero/1".
Hold Pause(const Tag& tag) {
    Group* group = &GroupOf(tag.Text);
    group->Pauses++;
    return Hold([group] { group->Pauses--; });
}

bool IsPaused(const Tag& tag) { return ::IsPaused(&GroupOf(tag.Text)); }

void Kill(const Tag& tag) {
    const Group* group = &GroupOf(tag.Text);
    ForAll([&](Running& r) {
        if (r.In == group) ::Kill(r);
    });
}

int GetCount() {
    int count = 0;
    ForAll([&](Running&) { count++; });
    return count;
}
}  // namespace Routines
