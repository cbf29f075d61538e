#pragma once
#include <concepts>
#include <coroutine>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Fields.h"
#include "engine/base/ScopedHold.h"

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
    Tag(E member) : Text(GetEnumName(member)) {}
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
    explicit Until(std::function<bool()> condition) : Condition(std::move(condition)) {}
    std::function<bool()> Condition;
};

// A coroutine that is a method of a component. Its parameters must be values, because references could become invalid
// during a wait.
class Routine {
public:
    struct Promise {
        struct Awaiter {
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

        Awaiter await_transform(Seconds duration) {
            WaitDuration = duration.Length;
            return Awaiter{false};
        }
        Awaiter await_transform(NextStep) {
            WaitDuration = 0;
            return Awaiter{false};
        }
        Awaiter await_transform(Until until) {
            bool done = until.Condition();
            if (!done) WaitCondition = std::move(until.Condition);
            return {done};
        }
        Awaiter await_transform(Routine child);
        template <class T>
            requires requires(const T& t) {
                { t.IsDone() } -> std::same_as<bool>;
            }
        Awaiter await_transform(T awaitable) {
            return await_transform(Until([thing = std::move(awaitable)] { return thing.IsDone(); }));
        }

        double WaitDuration = 0;
        std::function<bool()> WaitCondition;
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

inline Routine::Promise::Awaiter Routine::Promise::await_transform(Routine child) {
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
    ScopedHold Pause() const;
    // Stops the routine. A routine that stops itself continues up to its next wait. Does nothing if the routine has
    // ended.
    void Kill() const;

private:
    uint64_t id = 0;
};

namespace Routines {
// Pauses all routines with this tag until the hold is released. New routines still run up to their first wait.
ScopedHold Pause(const Tag& tag);
bool IsPaused(const Tag& tag);
void Kill(const Tag& tag);
// Returns the number of active routines.
int GetActiveCount();
}  // namespace Routines
