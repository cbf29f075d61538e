// Finds positions for damage numbers, so that they cover neither each other nor the player's hero.
#include "battle/fight/NumberPlacement.h"

#include "battle/fighters/Player.h"
#include "engine/view/Camera.h"

namespace {
constexpr Vec playerSizeWithHealthBar{2.4f, 3.7f};

// Offsets from the best position, in multiples of the number's size. A number uses the first offset that leads to a
// free area.
constexpr Vec candidateOffsets[] = {{0, 0},    {0, 1}, {-1, .5f},  {1, .5f},  {-1, -.5f},
                                    {1, -.5f}, {0, 2}, {-1, 1.5f}, {1, 1.5f}, {0, 3}};

bool OverlapsPlayer(const Rect& area) {
    const Player* player = GetPlayer();
    return player && !Rect::FromCenter(player->Position(), playerSizeWithHealthBar).Intersection(area).IsEmpty();
}
}  // namespace

std::optional<Rect> FindAreaForNumber(Point position, Vec numberSize, const std::vector<Rect>& occupiedAreas) {
    constexpr float spacingFactor = 1.01f;  // slightly more than 1, so that adjacent numbers do not overlap
    for (Vec offset : candidateOffsets) {
        const Rect area = Rect::FromCenter(position + offset.ScaledBy(numberSize) * spacingFactor, numberSize);
        const bool isOccupied = std::ranges::any_of(
            occupiedAreas, [&](const Rect& occupied) { return !occupied.Intersection(area).IsEmpty(); });
        if (!isOccupied && !OverlapsPlayer(area)) return area;
    }
    return std::nullopt;
}

Rect GetAreaOfBody(const Rect& figure) {
    constexpr float relativeWidth = .62f;
    return Rect::FromCenter(figure.Center(), {figure.W * relativeWidth, figure.H});
}

Point GetPositionBesideHead(const Rect& body, Vec numberSize) {
    constexpr float headHeight = .8f;  // fraction of the figure's height
    const Camera* camera = Camera::GetCurrent();
    const bool isOnRightSide = camera && body.Center().X > camera->GetVisibleArea().Center().X;
    const float distance = (body.W + numberSize.X) / 2;
    return {body.Center().X + (isOnRightSide ? -distance : distance), body.Y + body.H * headHeight};
}
