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

// On which clock a routine steps.
enum class Segment {
    Update,  // every step; waits count game time
    Late,    // every step after all others; game time
    Slow,    // about ten times a second; game time
    Real,    // every step; real time
};

// A text by which many routines are paused or ended together; members of enumerations are tags too.
struct Tag {
    Tag() = default;
    Tag(const char* text) : Text(text) {}
    Tag(std::string text) : Text(std::move(text)) {}
    template <NamedEnum E>
    Tag(E member) : Text(NameOf(member)) {}
    std::string Text;
};

// Waits of a routine: co_await Seconds(.5f); co_await NextStep(); co_await another routine; or co_await anything that
// has a `bool Done() const`: a tween, an animation, a task.
struct Seconds {
    explicit Seconds(double length) : Length(length) {}
    double Length;  // 0 ends on the next step, even while game time stands still
};
struct NextStep {};
// Waits until the question is answered with yes; asked each step.
struct Until {
    explicit Until(std::function<bool()> condition) : Done(std::move(condition)) {}
    std::function<bool()> Done;
};

// Work over time: a method of a component that may wait. It takes values only, since what it refers to could be gone
// after a wait.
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

// Names a started routine. It stays set after the routine has ended.
class RoutineHandle {
public:
    RoutineHandle() = default;
    explicit RoutineHandle(uint64_t id) : id(id) {}
    explicit operator bool() const { return id != 0; }

    bool IsRunning() const;
    bool IsDone() const { return !IsRunning(); }
    // Stands still until the hold is given back; what is left of a wait is kept.
    Hold Pause() const;
    // Ends it, after its step if it is stepping just now. Harmless when it has ended.
    void Kill() const;

private:
    uint64_t id = 0;
};

namespace Routines {
// All under the tag waits until the hold is given back; what starts meanwhile takes its first step, then waits too.
Hold Pause(const Tag& tag);
bool IsPaused(const Tag& tag);
void Kill(const Tag& tag);
// How many run.
int GetCount();
}  // namespace Routines
