#include "modes/arena/LostPoints.h"

#include "save/Tuning.h"

int RoundHalfToEven(float points) { return int(std::nearbyint(points)); }

LostPoints LostPoints::Calculate(int points, Fight fight) {
    const GameConfig& tuning = Tuning();
    bool involvesPlayer = fight == Fight::PlayerWins || fight == Fight::PlayerLoses;
    int lost =
        RoundHalfToEven(float(points) * (involvesPlayer ? tuning.RatioLosePointPlayer : tuning.RatioLosePointBot));
    if (fight == Fight::Unseen) return {.Total = lost, .ToKiller = lost};
    if (fight == Fight::PlayerWins) return {.Total = lost, .AsStars = lost};
    return {.Total = lost,
            .ToKiller = RoundHalfToEven(float(lost) * (1 - tuning.RatioStarBotKillBot)),
            .AsStars = RoundHalfToEven(float(lost) * tuning.RatioStarBotKillBot)};
}

std::vector<int> LostPoints::SplitIntoStars(int points, int count) {
    std::vector<int> stars(size_t(count), points / count);
    stars[0] += points % count;
    std::erase_if(stars, [](int starPoints) { return starPoints <= 0; });
    return stars;
}
