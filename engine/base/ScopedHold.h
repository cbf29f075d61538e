#pragma once
#include <functional>
#include <memory>
#include <utility>
#include <vector>

// Undoes a temporary change, such as a pause or a tint, when this object is destroyed or released.
class [[nodiscard]] ScopedHold {
public:
    ScopedHold() = default;
    explicit ScopedHold(std::function<void()> release) : release(std::move(release)) {}
    // Combines several holds, which are released together.
    explicit ScopedHold(std::vector<ScopedHold> holds)
        : release([holds = std::make_shared<std::vector<ScopedHold>>(std::move(holds))] { holds->clear(); }) {}
    ScopedHold(ScopedHold&& other) noexcept : release(std::exchange(other.release, nullptr)) {}
    ScopedHold& operator=(ScopedHold&& o) noexcept {
        if (this == &o) return *this;
        Release();
        release = std::exchange(o.release, nullptr);
        return *this;
    }
    ~ScopedHold() { Release(); }

    void Release() {
        if (auto callback = std::exchange(release, nullptr)) callback();
    }
    explicit operator bool() const { return bool(release); }

private:
    std::function<void()> release;
};

// A flag that is true while at least one hold on it exists.
class HeldFlag {
public:
    ScopedHold SetTemporarily() {
        ++*count;
        return ScopedHold([count = count] { --*count; });  // the hold may outlive this flag
    }
    explicit operator bool() const { return *count > 0; }

private:
    std::shared_ptr<int> count = std::make_shared<int>(0);
};

// A number with a base value and temporary additions.
class HeldValue {
public:
    HeldValue(float base = 0) : Base(base) {}
    float Base;

    operator float() const { return Base + *added; }
    ScopedHold AddTemporarily(float amount) {
        *added += amount;
        return ScopedHold([added = added, amount] { *added -= amount; });
    }

private:
    // Uses double, because rounding errors of float would remain in the sum after all holds have been released.
    std::shared_ptr<double> added = std::make_shared<double>(0);
};
