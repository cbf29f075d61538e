#pragma once
#include <string>

#include "app/check/UsualDay.h"
#include "content/Package.h"
#include "content/Pass.h"

// What one event asks for, beside what somebody gathers for it in a day. Prints a line for each goal.
class Budget {
public:
    // `isReached` turns false as soon as something cannot be reached in so many days.
    Budget(const char* event, int days, bool& isReached) : event(event), days(days), isReached(isReached) {}

    // A goal that can wait for the last day.
    void Need(const std::string& what, double amount, double perDay) const { Within(days, what, amount, perDay); }

    // The event's missions; those with a single target begin anew each day. Nothing counts the kinds in `uncounted`.
    template <class Rows>
    void Missions(const Rows& rows, std::initializer_list<std::string> uncounted = {}) const {
        for (auto& row : rows) {
            std::string kind = NameOf(row.Type);
            double perDay = std::ranges::count(uncounted, kind) > 0 ? 0 : UsualDay::DeedsOf(kind);
            if constexpr (requires { row.Targets; }) Need("mission " + kind, row.Targets.back(), perDay);
            else Within(1, "daily " + kind, row.Target, perDay);
        }
    }

    // All steps of a pass.
    void Pass(const CountedPassTable& steps, double perDay) const;
    // One that kills move on. It must also keep him busy for most of its turn.
    void KillPass(const CountedPassTable& steps) const;
    // The cheapest ware on the first day, and the dearest one; for that, hard runs may bring `factor` times as much.
    void Shop(const ShopTable& wares, double perDay, int factor = HardFactor) const;

private:
    static constexpr int HardFactor = 4;

    void Within(int limit, const std::string& what, double amount, double perDay) const;

    const char* event;
    int days;
    bool& isReached;
};
