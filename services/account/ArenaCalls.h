#pragma once
#include "services/account/ServerCall.h"

// Server calls about the arena's season:
//
//     auto time = co_await AskServer(ReadArenaTimeRequest{});
//     auto board = co_await AskServer(ReadArenaLeaderboardRequest{});
//     auto posted = co_await Execute(UpdateArenaScoreCommand{Account::GetId(), points, time.StartTime});  // in
//     Commands.h
//
// Each response has IsSucceeded(). The calls throw if the server's response is invalid.

// Times in UTC, such as "2026-01-05 08:00:00". A time that the server did not send is empty. A season ends when the
// next one starts.
struct ReadArenaTimeResponse : WebResponse {
    std::string NowTime, StartTime, EndTime;
    FIELDS(NowTime, StartTime, EndTime)
};
struct ReadArenaTimeRequest {
    static constexpr ServerCall Call{"ReadArenaTimeRequest", WebRequestMethod::Get, "/arena/time"};
    using Response = ReadArenaTimeResponse;
};

// A row of the leaderboard. The name was entered by another player, and is empty if the account is not linked.
struct ArenaRankModel {
    std::string Id, Name, Avatar;
    int Score = 0, Rank = 0;
    FIELDS(Id, Name, Avatar, Score, Rank)
};
struct ReadArenaLeaderboardResponse : WebResponse {
    std::vector<ArenaRankModel> Tops;  // the best hundred players, and this player if they have a score in this season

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
