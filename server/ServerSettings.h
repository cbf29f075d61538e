#pragma once
#include <functional>
#include <string>

#include "engine/base/Time.h"

// Settings of a server.
struct ServerSettings {
    std::string Folder;  // folder of the database
    std::string Host = "127.0.0.1";
    int Port = 0;                         // 0 = any free port
    std::string Certificate, PrivateKey;  // paths of the files that enable HTTPS; empty = HTTP
    std::string ApiKey;                   // API key that each request must contain; empty = none
    bool AcceptsTestUsers = false;        // allows sign-ins with test accounts, which anybody can use
    DateTime FirstSeason{2026, 1, 5};     // start of the first season; each season starts when the previous one ends
    TimeSpan SeasonDuration = TimeSpan::FromDays(14);
    int HighestScore = 1'000'000;
    int IdleTimeout = 15;                 // seconds without data from the client until the server closes the connection
    int TransferTimeout = 60;             // maximum seconds for sending a whole request, and for reading its response
    size_t MaxTransferMemory = 40 << 20;  // maximum bytes of all incoming requests and outgoing responses together
    // Maximum number of wrong gift codes that an account can try per hour. Two more limits protect against players who
    // create many accounts. All new accounts of a network address together can try ten times as many wrong codes. All
    // accounts of the address together can try a hundred times as many.
    int MaxFailedCodesPerHour = 10;
    // Maximum bytes that accounts and cloud saves from one address can add to the database.
    int64_t MaxBytesPerDay = 50 << 20;
    // Returns the current time. Must be thread-safe.
    std::function<DateTime()> Now = Clock::GetDeviceTime;

    // Returns the settings for a server in `folder`. Loads the API key, the seasons and the highest allowed score from
    // assets/settings.txt.
    static ServerSettings Load(const std::string& folder);
};
