#pragma once
#include <functional>
#include <string>

// What one run, draw or spin of an event costs.
struct EventTicket {
    std::string Icon;
    std::function<int()> GetCount;   // that he has
    std::function<void()> SpendOne;  // takes one
    std::string TopUpPanel;          // the pop-up that sells more
    std::function<int()>
        GetDiamondPrice;  // what a run costs once no ticket is left; a pop-up that sells more takes them

    // Whether he can pay. If not, he is shown where to get more, or told why.
    bool CheckCanPay() const;
    // Takes a ticket, or the diamonds if there is none. Ask first.
    void Pay() const;
};
