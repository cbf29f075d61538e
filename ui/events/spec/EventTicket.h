#pragma once
#include <functional>
#include <string>

// What one run, draw or spin of an event costs.
struct EventTicket {
    std::string Icon;
    std::function<int()> Count;
    std::function<void()> Spend;
    std::string TopUp;              // the pop-up that sells more; without one a run can be had for diamonds
    std::function<int()> Diamonds;  // what the button asks for when no ticket is left; without it, it offers more

    // Whether he can pay. If not, he is shown where to get more, or told why.
    bool Ask() const;
    // Takes a ticket, or the diamonds if there is none. Ask first.
    void Pay() const;
};
