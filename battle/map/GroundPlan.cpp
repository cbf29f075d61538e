// Finds the trees, rocks and other objects of an endless place in its plan. ReadGroundPlans.cpp reads the plans.
#include "battle/map/GroundPlan.h"

#include <random>

#include "engine/view/GroundTheme.h"

namespace {
// Returns the index of the row that is `offsetFromMiddle` rows away from the middle row. `count` is the number of rows.
// Beyond the first and the last row, the map continues with mirrored copies of itself. For example, the rows A, B and C
// become A B C B A B C. Also used for columns.
int GetMirroredIndex(int offsetFromMiddle, int count) {
    const int lastIndex = count - 1;
    const int middleIndex = lastIndex / 2;
    const int period = std::max(2 * lastIndex, 1);  // the plan and its mirrored copy, without the common borders
    const int remainder = (middleIndex + offsetFromMiddle) % period;  // can be negative
    const int indexInPeriod = (remainder + period) % period;
    return std::min(indexInPeriod, period - indexInPeriod);
}

// Returns the same random numbers each time the hero comes to this cell, so that the scenery is always the same. They
// are independent of the random numbers of the battle.
std::minstd_rand CreateRandomFor(GroundPlan::Cell cell) {
    std::seed_seq seed{cell.Column, cell.Row};
    return std::minstd_rand(seed);
}

// Returns a random offset from the center of a cell, within a square with sides of length `range`.
Vec GetRandomOffset(std::minstd_rand& random, float range) {
    auto getRandomFraction = [&] { return float(random() % 1000) / 1000; };
    auto getRandomDifference = [&] { return (getRandomFraction() - .5f) * range; };
    return {getRandomDifference(), getRandomDifference()};
}
}  // namespace

char GroundPlan::GetLetterAt(int columnIndex, int rowIndex) const {
    const int rowsBelowMiddle = -rowIndex;  // the plan lists its rows from top to bottom
    const std::string& row = Rows[GetMirroredIndex(rowsBelowMiddle, int(Rows.size()))];
    return row[GetMirroredIndex(columnIndex, int(row.size()))];
}

const GroundPlan::Templates* GroundPlan::FindTemplatesAt(int columnIndex, int rowIndex) const {
    auto found = TemplatesByLetter.find(GetLetterAt(columnIndex, rowIndex));
    return found == TemplatesByLetter.end() ? nullptr : &found->second;
}

std::optional<GroundPlan::Prop> GroundPlan::FindProp(Cell cell) const {
    const Templates* possibleTemplates = FindTemplatesAt(cell.Column, cell.Row);
    if (!possibleTemplates || possibleTemplates->empty()) return {};

    std::minstd_rand repeatableRandom = CreateRandomFor(cell);
    const Point cellCenter = Point() + Vec{float(cell.Column), float(cell.Row)}.ScaledBy(CellSize);
    const Point position = cellCenter + GetRandomOffset(repeatableRandom, OffsetRange);
    const size_t templateIndex = repeatableRandom() % possibleTemplates->size();
    const char letter = GetLetterAt(cell.Column, cell.Row);
    const bool isLarge = letter >= 'A' && letter <= 'Z';  // plans use capital letters for large objects
    return Prop{.Template = possibleTemplates->at(templateIndex), .Position = position, .IsLarge = isLarge};
}

GroundPlan::Cell GroundPlan::GetCellAt(Point position) const {
    return {.Column = int(std::lround(position.X / CellSize.X)), .Row = int(std::lround(position.Y / CellSize.Y))};
}

std::vector<GroundObject> FindPropsOnGround(const GroundTheme& theme, const Rect& area) {
    std::vector<GroundObject> objects;
    const GroundPlan* plan = GroundPlan::Find(theme.Name);
    if (!plan) return objects;
    const int lastColumnOnLand = int(plan->Rows.front().size()) / 2;
    const GroundPlan::Cell first = plan->GetCellAt(area.MinCorner());
    const GroundPlan::Cell last = plan->GetCellAt({area.MaxX(), area.MaxY()});
    for (int column = first.Column; column <= last.Column; column++) {
        // Maps that only continue upwards and downwards have water on both sides.
        const bool isInWater = plan->OnlyVertical && std::abs(column) > lastColumnOnLand;
        if (isInWater) continue;
        for (int row = first.Row; row <= last.Row; row++)
            if (const auto prop = plan->FindProp({column, row}))
                objects.push_back({prop->Position + GroundPlan::FootOffset, prop->IsLarge});
    }
    return objects;
}
