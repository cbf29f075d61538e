#pragma once
#include <functional>
#include <string>

// What one run, draw or spin of an event costs.
struct EventTicket {
    std::string Icon;
    std::function<int()> Count;     // that he has
    std::function<void()> Spend;    // takes one
    std::string TopUp;              // the pop-up that sells more
    std::function<int()> Diamonds;  // what a run costs once no ticket is left; a pop-up that sells more takes them

    // Whether he can pay. If not, he is shown where to get more, or told why.
    bool Ask() const;
    // Takes a ticket, or the diamonds if there is none. Ask first.
    void Pay() const;
};
