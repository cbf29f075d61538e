#pragma once
#include <functional>
#include <memory>
#include <utility>
#include <vector>

// Something taken that is given back when this ends: a pause, a slow, a tint. Keep it as long as it shall last.
class [[nodiscard]] Hold {
public:
    Hold() = default;
    explicit Hold(std::function<void()> release) : release(std::move(release)) {}
    // Several as one: they are given back together.
    explicit Hold(std::vector<Hold> holds)
        : release([all = std::make_shared<std::vector<Hold>>(std::move(holds))] { all->clear(); }) {}
    Hold(Hold&& other) noexcept : release(std::exchange(other.release, nullptr)) {}
    Hold& operator=(Hold&& o) noexcept {
        if (this == &o) return *this;
        Release();
        release = std::exchange(o.release, nullptr);
        return *this;
    }
    ~Hold() { Release(); }

    void Release() {
        if (auto give = std::exchange(release, nullptr)) give();
    }
    explicit operator bool() const { return bool(release); }

private:
    std::function<void()> release;
};

// A state that several may want at once: it lasts while one reason is left.
class HeldFlag {
public:
    Hold Acquire() {
        ++*count;
        return Hold([count = count] { --*count; });  // may outlive the state itself
    }
    explicit operator bool() const { return *count > 0; }

private:
    std::shared_ptr<int> count = std::make_shared<int>(0);
};

// A number with what others have added to it for a while.
class HeldValue {
public:
    HeldValue(float base = 0) : Base(base) {}
    float Base;

    operator float() const { return Base + *added; }
    Hold Add(float amount) {
        *added += amount;
        return Hold([added = added, amount] { *added -= amount; });
    }

private:
    std::shared_ptr<double> added = std::make_shared<double>(0);  // wide enough that sums return to 0
};
