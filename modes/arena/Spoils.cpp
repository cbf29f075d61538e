#include "modes/arena/Spoils.h"

#include "save/Tuning.h"

int RoundPoints(float points) { return int(std::nearbyint(points)); }

Spoils Spoils::Of(int points, Fight fight) {
    const GameConfig& t = Tuning();
    bool isPlayerInIt = fight == Fight::PlayerWins || fight == Fight::PlayerLoses;
    int lost = RoundPoints(float(points) * (isPlayerInIt ? t.RatioLosePointPlayer : t.RatioLosePointBot));
    if (fight == Fight::Unseen) return {.Lost = lost, .ToKiller = lost};
    if (fight == Fight::PlayerWins) return {.Lost = lost, .AsStars = lost};
    return {.Lost = lost,
            .ToKiller = RoundPoints(float(lost) * (1 - t.RatioStarBotKillBot)),
            .AsStars = RoundPoints(float(lost) * t.RatioStarBotKillBot)};
}

std::vector<int> Spoils::Stars(int points, int count) {
    std::vector<int> stars(size_t(count), points / count);
    stars[0] += points % count;
    std::erase_if(stars, [](int worth) { return worth <= 0; });
    return stars;
}
