#pragma once
#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <type_traits>
#include <utility>

// A coroutine for services, which can wait for time, worker threads and other tasks. It starts immediately and runs
// until its first wait. Exceptions are passed to the awaiting coroutine, or logged if there is none.
template <class T = void>
class Task;

namespace Tasks {
// Runs pending callbacks and resumes waiting tasks. Called in every step.
void Update();
// Calls `callback` on the main thread in the next step. Can be called from any thread.
void RunOnMainThread(std::function<void()> callback);
// Runs `work` on a worker thread, then `onFinished` on the main thread.
void RunOnWorkerThread(std::function<void()> work, std::function<void()> onFinished);
// Blocks until all worker threads have ended. Called when the program ends.
void WaitForWorkerThreads();

// Implementation of Task.

void LogUnhandledError(std::exception_ptr error);
void ResumeWhen(std::function<bool()> condition, std::coroutine_handle<> coroutine);

template <class T>
struct State {
    std::optional<std::conditional_t<std::is_void_v<T>, bool, T>> Result;
    std::exception_ptr Error;
    bool Awaited = false;
    std::vector<std::coroutine_handle<>> Waiters;

    bool IsDone() const { return Result || Error; }
    void ResumeWaiters() {
        for (auto waiter : std::exchange(Waiters, {})) waiter.resume();
    }
    ~State() {
        if (Error && !Awaited) Tasks::LogUnhandledError(Error);
    }
};

template <class T>
struct PromiseBase {
    std::shared_ptr<State<T>> state = std::make_shared<State<T>>();
    void return_value(T value) { state->Result = std::move(value); }
};
template <>
struct PromiseBase<void> {
    std::shared_ptr<State<void>> state = std::make_shared<State<void>>();
    void return_void() { state->Result = true; }
};
}  // namespace Tasks

template <class T>
class Task {
public:
    struct promise_type : Tasks::PromiseBase<T> {
        Task get_return_object() { return Task(this->state); }
        std::suspend_never initial_suspend() { return {}; }
        auto final_suspend() noexcept {
            struct FinalAwaiter {
                std::shared_ptr<Tasks::State<T>> State;
                bool await_ready() const noexcept { return false; }
                // Must not be inlined: clang 16 would store the local variables in the coroutine frame, which is
                // destroyed here.
                [[gnu::noinline]] void await_suspend(std::coroutine_handle<> self) noexcept {
                    // Destroy the frame first, because a waiting coroutine may release the last reference to this task.
                    auto state = std::move(State);
                    self.destroy();
                    state->ResumeWaiters();
                }
                void await_resume() const noexcept {}
            };
            return FinalAwaiter{this->state};
        }
        void unhandled_exception() { this->state->Error = std::current_exception(); }
    };

    bool IsDone() const { return state->IsDone(); }
    bool HasFailed() const { return bool(state->Error); }
    // Returns the result of a finished task, or throws its exception.
    T Get() const {
        state->Awaited = true;
        if (state->Error) std::rethrow_exception(state->Error);
        if constexpr (!std::is_void_v<T>) return *state->Result;
    }

    bool await_ready() const { return IsDone(); }
    void await_suspend(std::coroutine_handle<> waiter) { state->Waiters.push_back(waiter); }
    T await_resume() const { return Get(); }

private:
    explicit Task(std::shared_ptr<Tasks::State<T>> state) : state(std::move(state)) {}
    std::shared_ptr<Tasks::State<T>> state;
};

// `co_await WaitUntil{condition}` waits until the condition is true. The condition is checked in every step, and must
// not throw.
struct WaitUntil {
    std::function<bool()> Condition;
    bool await_ready() const { return Condition(); }
    void await_suspend(std::coroutine_handle<> coroutine) { Tasks::ResumeWhen(Condition, coroutine); }
    void await_resume() const {}
};
// Waits for `seconds` of game time.
WaitUntil Delay(double seconds);
// Waits for `seconds` of real time, which also passes while the game is paused.
WaitUntil RealTimeDelay(double seconds);
// Waits until the next step.
WaitUntil NextFrame();

// `co_await RunOnWorkerThread(work)` runs a function on a worker thread and returns its result on the main thread.
template <class F>
auto RunOnWorkerThread(F work) -> Task<std::invoke_result_t<F>> {
    using T = std::invoke_result_t<F>;
    struct Outcome {
        std::optional<std::conditional_t<std::is_void_v<T>, bool, T>> Result;
        std::exception_ptr Error;
        bool Ready = false;
    };
    auto outcome = std::make_shared<Outcome>();
    Tasks::RunOnWorkerThread(
        [outcome, work = std::move(work)] {
            try {
                if constexpr (std::is_void_v<T>) work();
                else outcome->Result = work();
            } catch (...) {
                outcome->Error = std::current_exception();
            }
        },
        [outcome] { outcome->Ready = true; });
    co_await WaitUntil{[outcome] { return outcome->Ready; }};
    if (outcome->Error) std::rethrow_exception(outcome->Error);
    if constexpr (!std::is_void_v<T>) co_return std::move(*outcome->Result);
}
