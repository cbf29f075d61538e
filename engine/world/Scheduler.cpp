#include "engine/world/Scheduler.h"

#include <array>
#include <memory>
#include <unordered_map>

#include "engine/base/Log.h"
#include "engine/world/Object.h"

namespace {
using Frame = std::coroutine_handle<Routine::Promise>;

// A tag with its number of pauses. Tags form a tree: "Hero/1" is the parent of "Hero/1/Pet".
struct TagGroup {
    const TagGroup* Parent = nullptr;
    int Pauses = 0;
};

// Returns the group of a tag. Groups are never deleted, because holds can still refer to them when the program ends.
TagGroup& GetGroup(const std::string& tag) {
    static auto& groups = *new std::unordered_map<std::string, TagGroup>;
    auto [entry, isNew] = groups.try_emplace(tag);
    TagGroup& group = entry->second;
    size_t slash = tag.rfind('/');
    if (isNew && slash != std::string::npos) group.Parent = &GetGroup(tag.substr(0, slash));
    return group;
}

struct RunningRoutine {
    uint64_t Id;
    Component* Owner;
    const TagGroup* Group = nullptr;  // null if the routine has no tag
    Scheduler::Lifetime Lifetime;
    std::vector<Frame> Frames;  // the routine, followed by the routine for which it waits, and so on
    int Pauses = 0;
    bool Killed = false;
    bool Stepping = false;

    ~RunningRoutine() { Clear(); }
    void Clear() {
        while (!Frames.empty()) {  // innermost routine first
            Frame f = Frames.back();
            Frames.pop_back();
            f.destroy();
        }
    }
};

std::array<std::vector<std::unique_ptr<RunningRoutine>>, 4> segments;
std::unordered_map<uint64_t, RunningRoutine*> byId;
uint64_t lastId = 0;

// Runs the routine until it waits or ends.
void Resume(RunningRoutine& r) {
    r.Stepping = true;
    while (!r.Frames.empty() && !r.Killed) {
        Frame frame = r.Frames.back();
        try {
            frame.resume();
        } catch (const std::exception& e) {
            LogException("Routine of " + r.Owner->Type().Name, e);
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
    if (r.Killed) r.Clear();  // destroys the local variables, which releases their holds
}

bool IsOver(const RunningRoutine& r) { return r.Killed || r.Frames.empty(); }

bool IsPaused(const TagGroup* group) {
    for (; group; group = group->Parent)
        if (group->Pauses > 0) return true;
    return false;
}

bool IsPaused(const RunningRoutine& r) { return r.Pauses > 0 || IsPaused(r.Group); }

void Kill(RunningRoutine& r) {
    r.Killed = true;
    if (!r.Stepping) r.Clear();
}

template <class F>
void ForEachRoutine(const F& visit) {
    for (auto& segment : segments)
        for (size_t i = 0; i < segment.size(); i++)
            if (segment[i] && !IsOver(*segment[i])) visit(*segment[i]);
}
}  // namespace

void Scheduler::Start(RoutineHandle& handle, Component& owner, Routine routine, Tag tag, Segment segment,
                      Lifetime lifetime) {
    handle.Kill();
    auto& list = segments[size_t(segment)];
    list.push_back(std::make_unique<RunningRoutine>());
    RunningRoutine& r = *list.back();
    r.Id = ++lastId;
    r.Owner = &owner;
    if (!tag.Text.empty()) r.Group = &GetGroup(tag.Text);
    r.Lifetime = lifetime;
    r.Frames.push_back(std::exchange(routine.frame, nullptr));
    byId[r.Id] = &r;
    handle = RoutineHandle(r.Id);
    Resume(r);
}

void Scheduler::Update(Segment segment, double seconds) {
    auto& list = segments[size_t(segment)];
    size_t count = list.size();  // skips new routines, which have already run their first step
    for (size_t i = 0; i < count; i++) {
        RunningRoutine& r = *list[i];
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
    ForEachRoutine([&](RunningRoutine& r) {
        if (r.Owner == &owner) Kill(r);
    });
}

void Scheduler::StopWhileEnabledRoutines(Component& owner) {
    ForEachRoutine([&](RunningRoutine& r) {
        if (r.Owner == &owner && r.Lifetime == Lifetime::WhileEnabled) Kill(r);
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
// Also pauses the child tags, such as "Hero/1/Pet" for "Hero/1".
Hold Pause(const Tag& tag) {
    TagGroup* group = &GetGroup(tag.Text);
    group->Pauses++;
    return Hold([group] { group->Pauses--; });
}

bool IsPaused(const Tag& tag) { return ::IsPaused(&GetGroup(tag.Text)); }

void Kill(const Tag& tag) {
    const TagGroup* group = &GetGroup(tag.Text);
    ForEachRoutine([&](RunningRoutine& r) {
        if (r.Group == group) ::Kill(r);
    });
}

int GetCount() {
    int count = 0;
    ForEachRoutine([&](RunningRoutine&) { count++; });
    return count;
}
}  // namespace Routines
