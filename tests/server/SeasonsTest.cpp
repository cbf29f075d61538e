/*
 * Checks the arena: which season a score belongs to, who is ranked in it and when scores are
 * deleted. Players post scores and read the ranking over HTTP, while bans and thousands of extra
 * players are written straight to the database of the running server. The simulated clock decides
 * which season is current, so its steps have to fit the season dates.
 */
#include "server/Seasons.h"

#include "tests/server/ServerFixture.h"

namespace {
// Two successive season starts, 14 days apart. They have to match the schedule in the fixture's
// settings, since the server answers 409 to a score whose start time is not that of the current
// season.
const char *const First = "2026-01-05 00:00:00", *const Second = "2026-01-19 00:00:00";

class SeasonsTest : public ServerFixture {
protected:
    // Posts a score in the same way as the game, which omits a score of 0. Returns the response's status.
    static int Post(const ApiClient& caller, int score, const char* season = First) {
        Value::Map body = {{"StartTime", season}};
        if (score != 0) body.emplace_back("Score", score);
        return caller.Send("POST", "/arena/{id}", ToJson(body)).Status;
    }
};
}  // namespace

TEST_F(SeasonsTest, RankingExcludesBannedPlayersAndRestartsEachSeason) {
    std::vector<ApiClient> players;
    for (int i = 0; i < 103; i++) {
        players.push_back(SignIn(std::to_string(i)));
        Post(players[i], i);
    }
    ApiClient &last = players[0], &cheat = players[102];
    OpenServerDatabase(settings.Folder)->Query("UPDATE accounts SET Ban = 1 WHERE Id = ?", {cheat.Id});
    EXPECT_EQ(Post(cheat, 0), 403);
    EXPECT_EQ(Redeem(cheat, "MOON"), 403);

    std::string error;
    Value::List tops = *ParseJson(last.Send("GET", "/arena/tops/{id}").Body, error).AsList();
    // The list holds the 100 best players and then the caller, who is not among them. One of the
    // 103 players is banned, so the caller with 0 points has rank 102 but index 100. This has to
    // be an ASSERT because the lines below read that index.
    ASSERT_EQ(tops.size(), 101u);
    EXPECT_EQ(ToJson(tops[0]), R"({"Id":")" + players[101].Id + R"(","Name":"","Avatar":"","Score":101,"Rank":1})");
    EXPECT_EQ(ToJson(tops[100]), R"({"Id":")" + last.Id + R"(","Name":"","Avatar":"","Score":0,"Rank":102})");

    Clock::StartSimulatedClocks(DateTime(2026, 1, 19, 0, 0, 1));
    HttpResponse time = last.Send("GET", "/arena/time");
    EXPECT_EQ(ApiClient::GetMember(time, "StartTime"), "2026-01-19 00:00:00");
    EXPECT_EQ(ApiClient::GetMember(time, "EndTime"), "2026-02-02 00:00:00");
    EXPECT_EQ(last.Send("GET", "/arena/tops/{id}").Body, "[]");
    Clock::StartSimulatedClocks(DateTime(2026, 1, 4));
    EXPECT_EQ(ApiClient::GetMember(last.Send("GET", "/arena/time"), "EndTime"), "2026-01-05 00:00:00");
}

TEST_F(SeasonsTest, ReturnsTheRankAmongThousandsOfPlayers) {
    ApiClient ada = SignIn("phone");
    auto database = OpenServerDatabase(settings.Folder);
    constexpr int OtherPlayers = 5000;
    {
        Database::Transaction transaction(*database);
        for (int i = 0; i < OtherPlayers; i++) {  // two players for each score from 1 to 2500
            std::string id = std::to_string(i);
            database->Query("INSERT INTO accounts (Id) VALUES (?)", {id});
            database->Query("INSERT INTO scores VALUES (?, ?, ?, 0)", {settings.FirstSeason.Ticks, id, i / 2 + 1});
        }
        transaction.Commit();
    }
    auto getRankForScore = [&](int score) {
        // The latest score replaces the earlier one even if it is lower, so one player can go
        // through all the scores.
        Post(ada, score);
        std::string error;
        Value tops = ParseJson(ada.Send("GET", "/arena/tops/{id}").Body, error);
        for (Value& top : *tops.AsList())
            if (*top.FindMember("Id") == ada.Id) return top.FindMember("Rank")->ToText();
        return std::string("none");
    };
    // The rank is 1 plus the number of players with a higher score. For 2449, these are the scores
    // 2450 to 2500: 51 scores with two players each, so 102 players and rank 103.
    const std::pair<int, const char*> expectedRanks[] = {{9999, "1"},    {2450, "101"},  {2449, "103"}, {2000, "1001"},
                                                         {1999, "1003"}, {1000, "3001"}, {999, "3003"}, {0, "5001"}};
    for (auto& [score, rank] : expectedRanks) EXPECT_EQ(getRankForScore(score), rank) << score;

    // Both players have the score 2500, so the rank for 999 improves by two, from 3003 to 3001.
    database->Query("UPDATE accounts SET Ban = 1 WHERE Id = '4999'");
    database->Query("DELETE FROM accounts WHERE Id = '4998'");
    EXPECT_EQ(getRankForScore(999), "3001");
}

TEST_F(SeasonsTest, AcceptsScoresOnlyInTheirSeasonAndDeletesThemLater) {
    ApiClient ada = SignIn("phone"), bao = SignIn("tablet");
    auto tops = [&] { return ada.Send("GET", "/arena/tops/{id}").Body; };
    EXPECT_EQ(Post(ada, 1600), 200);
    std::string before = tops();
    // The moment at which a season ends already belongs to the next one.
    Clock::StartSimulatedClocks(DateTime(2026, 1, 19));
    EXPECT_EQ(Post(ada, 1600), 409);
    EXPECT_EQ(tops(), "[]");
    EXPECT_EQ(Post(ada, 1600, Second), 200);
    EXPECT_EQ(Post(bao, 7, Second), 200);
    EXPECT_EQ(Post(bao, 8, ""), 409);

    auto countStored = [this] {
        return Database(GetDatabasePath(settings.Folder)).Query("SELECT 1 FROM scores").size();
    };
    server->RunMaintenance();
    EXPECT_EQ(countStored(), 3u) << "scores of the previous season are kept in case the clock is wrong";
    // The first season is now two seasons back, so its one score is deleted, and the two of the
    // second season stay.
    Clock::StartSimulatedClocks(DateTime(2026, 2, 2));
    server->RunMaintenance();
    EXPECT_EQ(countStored(), 2u);
}

TEST_F(SeasonsTest, KeepsScoresInTheirSeasonIfTheScheduleChanges) {
    ApiClient ada = SignIn("phone");
    EXPECT_EQ(Post(ada, 1600), 200);
    auto countRanksWithSchedule = [&](DateTime first, double days) {
        settings.FirstSeason = first;
        settings.SeasonDuration = TimeSpan::FromDays(days);
        // The new server finds the stored score in the same folder, but its address can differ, so
        // the client needs the new one.
        Start();
        ada.Address = server->GetAddress();
        std::string error;
        return ParseJson(ada.Send("GET", "/arena/tops/{id}").Body, error).AsList()->size();
    };
    // A score belongs to the season with the same start. Moving the start by a day hides it, while
    // a shorter season from the original start still shows it.
    EXPECT_EQ(countRanksWithSchedule(DateTime(2026, 1, 6), 14), 0u);
    EXPECT_EQ(countRanksWithSchedule(DateTime(2026, 1, 5), 7), 1u);
}

TEST_F(SeasonsTest, ListsEachPlayerOnceWithTheirOwnScore) {
    ApiClient phone = SignIn("phone"), tablet = SignIn("tablet");
    phone.UseAccount(phone.Send("POST", "/users/{id}/link", MakeLinkBody("ada")));
    Post(phone, 1600);
    Post(tablet, 1200);
    auto tops = [&phone] { return phone.Send("GET", "/arena/tops/{id}").Body; };
    // The tablet joins the account that the phone has already linked. Its own 1200 points leave
    // the ranking and do not replace the 1600.
    tablet.UseAccount(tablet.Send("POST", "/users/{id}/link", MakeLinkBody("ada")));
    std::string onlyAda = R"([{"Id":")" + phone.Id + R"(","Name":"ada","Avatar":"","Score":1600,"Rank":1}])";
    EXPECT_EQ(tops(), onlyAda);
    tablet.UseAccount(tablet.Send("POST", "/users", R"({"Id":"tablet","SignedOut":true})"));
    EXPECT_EQ(tops(), onlyAda);
    // This changes phone.Id, which is why the expected text with the old one is built earlier.
    // With both devices signed out, ada is no longer listed, so posting 1600 again gives one entry
    // instead of two.
    phone.UseAccount(phone.Send("POST", "/users", R"({"Id":"phone","SignedOut":true})"));
    Clock::AdvanceSimulatedClocks(2);
    EXPECT_EQ(tops(), "[]");
    Post(phone, 1600);
    EXPECT_EQ(tops(), R"([{"Id":")" + phone.Id + R"(","Name":"","Avatar":"","Score":1600,"Rank":1}])");
}

TEST_F(SeasonsTest, KeepsPlayersBannedAfterSigningOut) {
    ApiClient cheat = SignIn("phone"), ada = SignIn("tablet");
    Post(cheat, 900000);
    Post(ada, 12);
    cheat.UseAccount(cheat.Send("POST", "/users/{id}/link", MakeLinkBody("eve")));
    OpenServerDatabase(settings.Folder)->Query("UPDATE accounts SET Ban = 1 WHERE Id = ?", {cheat.Id});
    cheat.UseAccount(cheat.Send("POST", "/users", R"({"Id":"phone","SignedOut":true})"));
    EXPECT_EQ(Post(cheat, 900000), 403);
    EXPECT_EQ(ada.Send("GET", "/arena/tops/{id}").Body,
              R"([{"Id":")" + ada.Id + R"(","Name":"","Avatar":"","Score":12,"Rank":1}])");

    EXPECT_EQ(cheat.Send("DELETE", "/users/{id}").Status, 200);
    EXPECT_EQ(Post(SignIn("phone"), 900000), 403);
    // The same steps without a ban let the player post again, so the 403 above comes from the ban
    // and not from deleting the account.
    EXPECT_EQ(ada.Send("DELETE", "/users/{id}").Status, 200);
    EXPECT_EQ(Post(SignIn("tablet"), 12), 200);
}
