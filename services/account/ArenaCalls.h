#pragma once
#include "services/account/ServerCall.h"

// The arena's season, which the server keeps:
//
//     auto time = co_await AskServer(ReadArenaTimeRequest{});
//     auto board = co_await AskServer(ReadArenaLeaderboardRequest{});
//     auto posted = co_await Execute(UpdateArenaScoreCommand{Account::GetId(), points, time.StartTime});  // in
//     Commands.h
//
// Each says IsSucceeded(), and throws at an answer that makes no sense.

// In UTC, as "2026-01-05 08:00:00"; empty where the server has not said it. A season ends where the next one starts.
struct ReadArenaTimeResponse : WebResponse {
    std::string NowTime, StartTime, EndTime;
    FIELDS(NowTime, StartTime, EndTime)
};
struct ReadArenaTimeRequest {
    static constexpr ServerCall Call{"ReadArenaTimeRequest", WebRequestMethod::Get, "/arena/time"};
    using Response = ReadArenaTimeResponse;
};

// One line of the leaderboard. The name is another player's text, and empty if he has linked nobody.
struct ArenaRankModel {
    std::string Id, Name, Avatar;
    int Score = 0, Rank = 0;
    FIELDS(Id, Name, Avatar, Score, Rank)
};
struct ReadArenaLeaderboardResponse : WebResponse {
    std::vector<ArenaRankModel> Tops;  // the best hundred, and the player if he has a score in this season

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
                                     .IsForOneAccount = true};
    using Response = UpdateArenaScoreResponse;
    int Score = 0;
    std::string StartTime;
    FIELDS(Score, StartTime)
};
