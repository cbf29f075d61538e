#pragma once
#include <functional>
#include <string>

#include "engine/base/Time.h"

// Settings of a server.
struct ServerSettings {
    std::string Folder;  // folder of the database
    std::string Host = "127.0.0.1";
    int Port = 0;                         // 0 = any free port
    std::string Certificate, PrivateKey;  // files; enable HTTPS
    std::string ApiKey;                   // required in each request; empty = none
    bool AcceptsTestUsers = false;        // allows sign-ins with test accounts, which are open to everybody
    DateTime FirstSeason{2026, 1, 5};     // start of the first season; the others follow without a gap
    TimeSpan Season = TimeSpan::FromDays(14);
    int HighestScore = 1'000'000;
    int IdleTimeout = 15;                 // seconds without data from the client until the connection is closed
    int TransferTimeout = 60;             // seconds for a whole request, and for reading its response
    size_t MaxTransferMemory = 40 << 20;  // bytes for all incoming requests and outgoing responses
    int MaxFailedCodesPerHour = 10;       // wrong gift codes per account; ten times as many for all new accounts of an
                                          // address, and a hundred times for the whole address
    int64_t MaxBytesPerDay = 50 << 20;  // bytes that accounts and cloud saves from one address may add to the database
    // Returns the current time. Must be thread-safe.
    std::function<DateTime()> Now = Clock::GetDeviceTime;

    // Loads the key, the seasons and the highest score from assets/settings.txt.
    static ServerSettings Load(const std::string& folder);
};
