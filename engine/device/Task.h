#pragma once
#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <type_traits>
#include <utility>

// Work of a service that may wait: for time, for a worker thread, for another task. It begins inside the call and is
// finished inside it when nothing waits. Its error reaches whoever awaits it; one that nobody awaits is logged.
template <class T = void>
class Task;

namespace Tasks {
// Steps what waits; the frame loop calls it.
void Update();
// Calls back on the main thread with the next step. Safe from any thread.
void RunOnMainThread(std::function<void()> callback);
// Lets a worker thread do something, then calls back on the main thread.
void RunOnWorkerThread(std::function<void()> work, std::function<void()> callback);
// Waits for the workers; called when the program ends.
void WaitForWorkers();

// What tasks are made of.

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
struct Returns {
    std::shared_ptr<State<T>> state = std::make_shared<State<T>>();
    void return_value(T value) { state->Result = std::move(value); }
};
template <>
struct Returns<void> {
    std::shared_ptr<State<void>> state = std::make_shared<State<void>>();
    void return_void() { state->Result = true; }
};
}  // namespace Tasks

template <class T>
class Task {
public:
    struct promise_type : Tasks::Returns<T> {
        Task get_return_object() { return Task(this->state); }
        std::suspend_never initial_suspend() { return {}; }
        auto final_suspend() noexcept {
            struct End {
                std::shared_ptr<Tasks::State<T>> State;
                bool await_ready() const noexcept { return false; }
                // Where clang 16 puts this into the coroutine, its locals lie in the frame that it destroys.
                [[gnu::noinline]] void await_suspend(std::coroutine_handle<> self) noexcept {
                    auto state = std::move(State);  // the frame goes first: a waiter may drop the last hold on us
                    self.destroy();
                    state->ResumeWaiters();
                }
                void await_resume() const noexcept {}
            };
            return End{this->state};
        }
        void unhandled_exception() { this->state->Error = std::current_exception(); }
    };

    bool IsDone() const { return state->IsDone(); }
    bool HasFailed() const { return bool(state->Error); }
    // The result of a finished task; throws its error.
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

// co_await When(question): goes on once the answer is yes, asked each step.
struct WaitUntil {
    std::function<bool()> Condition;
    bool await_ready() const { return Condition(); }
    void await_suspend(std::coroutine_handle<> then) { Tasks::ResumeWhen(Condition, then); }
    void await_resume() const {}
};
// co_await Delay(seconds): game seconds.
WaitUntil Delay(double seconds);
// Seconds that also pass while game time stands still.
WaitUntil RealDelay(double seconds);
// Goes on in the step after this one.
WaitUntil NextFrame();

// co_await RunOnWorkerThread([…] { return answer; }): does it on another thread and goes on here with the answer.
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
