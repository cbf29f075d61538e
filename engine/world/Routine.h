#pragma once
#include <concepts>
#include <coroutine>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Fields.h"
#include "engine/base/Hold.h"

class Component;

// Determines when a routine runs, and which clock its waiting times use.
enum class Segment {
    Update,  // in every step; game time
    Late,    // at the end of every step; game time
    Slow,    // 10 times per second; game time
    Real,    // in every step; real time
};

// The name of a group of routines that can be paused or stopped together. Enumeration members can be tags too.
struct Tag {
    Tag() = default;
    Tag(const char* text) : Text(text) {}
    Tag(std::string text) : Text(std::move(text)) {}
    template <NamedEnum E>
    Tag(E member) : Text(NameOf(member)) {}
    std::string Text;
};

// A waiting time for routines: co_await Seconds(.5f). Routines can also wait for NextStep(), Until(condition), another
// routine, or any object with a method `bool IsDone() const`, such as a tween, an animation or a task.
struct Seconds {
    explicit Seconds(double length) : Length(length) {}
    double Length;  // 0 = until the next step, even while game time is paused
};
struct NextStep {};
// Waits until the condition is true. The condition is checked in every step.
struct Until {
    explicit Until(std::function<bool()> condition) : Done(std::move(condition)) {}
    std::function<bool()> Done;
};

// A coroutine that is a method of a component. Its parameters must be values, because references could become invalid
// during a wait.
class Routine {
public:
    struct Promise {
        struct Sleep {
            bool Ready;
            bool await_ready() const { return Ready; }
            void await_suspend(std::coroutine_handle<>) const {}
            void await_resume() const {}
        };

        Routine get_return_object() { return Routine(std::coroutine_handle<Promise>::from_promise(*this)); }
        std::suspend_always initial_suspend() { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { throw; }

        Sleep await_transform(Seconds s) {
            Wait = s.Length;
            return Sleep{false};
        }
        Sleep await_transform(NextStep) {
            Wait = 0;
            return Sleep{false};
        }
        Sleep await_transform(Until u) {
            bool done = u.Done();
            if (!done) Done = std::move(u.Done);
            return {done};
        }
        Sleep await_transform(Routine child);
        template <class T>
            requires requires(const T& t) {
                { t.IsDone() } -> std::same_as<bool>;
            }
        Sleep await_transform(T thing) {
            return await_transform(Until([thing = std::move(thing)] { return thing.IsDone(); }));
        }

        double Wait = 0;
        std::function<bool()> Done;
        std::coroutine_handle<Promise> Child;
    };

    Routine(Routine&& other) noexcept : frame(std::exchange(other.frame, nullptr)) {}
    Routine& operator=(Routine&& o) noexcept {
        std::swap(frame, o.frame);
        return *this;
    }
    ~Routine() {
        if (frame) frame.destroy();
    }

private:
    friend class Scheduler;
    explicit Routine(std::coroutine_handle<Promise> frame) : frame(frame) {}
    std::coroutine_handle<Promise> frame;
};

inline Routine::Promise::Sleep Routine::Promise::await_transform(Routine child) {
    Child = std::exchange(child.frame, nullptr);
    return {false};
}

template <class Self, class... A>
struct std::coroutine_traits<Routine, Self&, A...> {
    static_assert(std::derived_from<std::remove_const_t<Self>, Component>, "a routine is a method of a component");
    static_assert((!std::is_reference_v<A> && ...), "a routine takes values: a reference could dangle after a wait");
    using promise_type = Routine::Promise;
};

// Identifies a routine. The handle stays set after the routine has ended.
class RoutineHandle {
public:
    RoutineHandle() = default;
    explicit RoutineHandle(uint64_t id) : id(id) {}
    explicit operator bool() const { return id != 0; }

    bool IsRunning() const;
    bool IsDone() const { return !IsRunning(); }
    // Pauses the routine until the hold is released. The remaining waiting time does not change.
    Hold Pause() const;
    // Stops the routine. A routine that stops itself continues up to its next wait. Does nothing if the routine has
    // ended.
    void Kill() const;

private:
    uint64_t id = 0;
};

namespace Routines {
// Pauses all routines with this tag until the hold is released. New routines still run up to their first wait.
Hold Pause(const Tag& tag);
bool IsPaused(const Tag& tag);
void Kill(const Tag& tag);
// Returns the number of active routines.
int GetCount();
}  // namespace Routines
