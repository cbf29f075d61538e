#include "modes/tournament/views/BarMovements.h"

#include "save/events/Tournament.h"
#include "tests/support/Profile.h"

namespace {
// Returns the standing of a player with this share of the points between two stars.
RankAndPoints MakeStanding(RankStarPair rank, float progress) {
    const auto [current, next] = TournamentSave::GetRequiredPoints(rank);
    return {rank, current + int(float(next - current) * progress)};
}

// Describes movements as text, for example "0.5-1* >3.0": the bar fills up, a star is celebrated, and rank 3 appears.
std::string Describe(const std::vector<BarMovement>& movements) {
    std::string text;
    for (const BarMovement& movement : movements) {
        auto format = [](float level) { return std::to_string(int(std::lround(level * 10))); };
        text += (text.empty() ? "" : " ") + format(movement.Start) + "-" + format(movement.End);
        if (movement.HasWonStar) text += "*";
        if (movement.NewRank)
            text += ">" + std::to_string(movement.NewRank->Rank) + "." + std::to_string(movement.NewRank->Star);
    }
    return text;
}
}  // namespace

class BarMovementsTest : public Profile {};

TEST_F(BarMovementsTest, ShowsEachGainedRankAndStar) {
    struct Case {
        const char* Name;
        RankAndPoints Previous, Current;
        const char* Movements;  // levels in tenths
    };
    const Case cases[] = {
        {"points within a star", MakeStanding({2, 1}, .2f), MakeStanding({2, 1}, .7f), "2-7"},
        {"next star", MakeStanding({2, 1}, .5f), MakeStanding({2, 2}, .3f), "5-10* 0-3"},
        {"next rank", MakeStanding({2, 3}, .5f), MakeStanding({3, 0}, .3f), "5-10*>3.0 0-3"},
        {"next rank with a star", MakeStanding({2, 1}, .5f), MakeStanding({3, 1}, .5f), "5-10*>3.0 0-10* 0-5"},
        {"first rank", {{0, 0}, 0}, MakeStanding({2, 0}, .5f), "0-10*>1.0 0-10*>2.0 0-5"},
        {"lost points", MakeStanding({2, 1}, .7f), MakeStanding({2, 1}, .2f), "7-2"},
        {"lost star", MakeStanding({2, 1}, .2f), MakeStanding({2, 0}, .8f), "10-8"},
    };
    for (const Case& c : cases) EXPECT_EQ(Describe(GetBarMovements(c.Previous, c.Current)), c.Movements) << c.Name;
}
