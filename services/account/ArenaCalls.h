#pragma once
#include "services/account/ServerCall.h"

// Server calls about the arena's season. Execute() is declared in Commands.h.
//
//     auto time = co_await CallServer(ReadArenaTimeRequest{});
//     auto board = co_await CallServer(ReadArenaLeaderboardRequest{});
//     auto posted = co_await Execute(UpdateArenaScoreCommand{Account::GetId(), points, time.StartTime});
//
// Each response has IsSucceeded(). The calls throw if the server's response is invalid.

// The times are in UTC, such as "2026-01-05 08:00:00". A time is empty if the server did not send it.
struct ReadArenaTimeResponse : WebResponse {
    std::string NowTime, StartTime, EndTime;
    FIELDS(NowTime, StartTime, EndTime)
};
struct ReadArenaTimeRequest {
    static constexpr ServerCall Call{"ReadArenaTimeRequest", WebRequestMethod::Get, "/arena/time"};
    using Response = ReadArenaTimeResponse;
};

// A row of the leaderboard. `Name` is text that another player has entered, so call SanitizeUserText() before you
// display it. `Name` is empty if that player's account is not linked.
struct ArenaRankModel {
    std::string Id, Name, Avatar;
    int Score = 0, Rank = 0;
    FIELDS(Id, Name, Avatar, Score, Rank)
};
struct ReadArenaLeaderboardResponse : WebResponse {
    std::vector<ArenaRankModel> Tops;  // the best 100 players, and this player if they have a score in this season

    void ParseResponseData();
};
struct ReadArenaLeaderboardRequest {
    static constexpr ServerCall Call{"ReadArenaLeaderboardRequest", WebRequestMethod::Get, "/arena/tops/{id}"};
    using Response = ReadArenaLeaderboardResponse;
};

struct UpdateArenaScoreResponse : WebResponse {};
struct UpdateArenaScoreRequest {
    static constexpr ServerCall Call{.Name = "UpdateArenaScoreRequest",
                                     .Method = WebRequestMethod::Post,
                                     .Path = "/arena/{id}",
                                     .FailsForOtherAccounts = true};
    using Response = UpdateArenaScoreResponse;
    int Score = 0;
    std::string StartTime;
    FIELDS(Score, StartTime)
};
