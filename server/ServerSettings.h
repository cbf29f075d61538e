#pragma once
#include <functional>
#include <string>

#include "engine/base/Time.h"

// What whoever runs a server decides.
struct ServerSettings {
    std::string Folder;  // of its database
    std::string Host = "127.0.0.1";
    int Port = 0;                         // 0: any that is free
    std::string Certificate, PrivateKey;  // files; with them it speaks HTTPS
    std::string ApiKey;                   // which every call must bring; empty: none is asked for
    bool AcceptsTestUsers = false;        // anybody can claim to be one of them
    DateTime FirstSeason{2026, 1, 5};     // seasons follow each other from here, without a gap
    TimeSpan Season = TimeSpan::FromDays(14);
    int HighestScore = 1'000'000;
    int IdleTimeout = 15;                 // until a caller is hung up on from whom nothing comes
    int TransferTimeout = 60;             // for a whole request, and to read its answer
    size_t MaxTransferMemory = 40 << 20;  // of memory for all requests that come in and all answers that go out
    int MaxFailedCodesPerHour = 10;     // codes that do not exist: by one account, ten times as many by all new ones at
                                        // one address, and a hundred times by all there
    int64_t MaxBytesPerDay = 50 << 20;  // that accounts and copies from one address may add to the database
    // The time that seasons and codes go by. Several threads ask for it.
    std::function<DateTime()> Now = Clock::GetDeviceTime;

    // With the key, the seasons and the highest score of assets/settings.txt.
    static ServerSettings Load(const std::string& folder);
};
