// Draws pictures of abilities at the moments when they hit the most enemies. Each line of the sheet shows one or
// several abilities, each with some pictures side by side.
#include "app/workshop/abilities/AbilitySheet.h"

#include <set>

#include "battle/fighters/Player.h"
#include "engine/pictures/Renderer.h"
#include "engine/pictures/TextBlock.h"
#include "engine/view/Camera.h"
#include "engine/view/DrawWorld.h"

namespace {
// The sheet has the aspect ratio of a phone, because some abilities depend on the visible area.
constexpr int SheetWidth = 1080, SheetHeight = 1920;

// Draws the area around the hero.
void DrawBattle(const Rect& cell) {
    constexpr float maxWidth = 11, maxHeight = 14;  // size of the visible area, in world units
    const Transform worldToScreen = Camera::GetCurrent()->GetWorldToScreenTransform();
    const float scale = std::max(cell.W / maxWidth, cell.H / maxHeight) / worldToScreen.XAxis.X;
    const Vec heroPosition = worldToScreen.Apply(GetPlayer()->Position()).ToVec();
    Renderer::ClipScope clip(cell);
    Renderer::TransformScope transform(Transform::Create(cell.Center() - heroPosition * scale, {scale, scale}));
    DrawWorld();
}

void DrawLabel(const std::string& text, const Rect& cell) {
    constexpr Vec margin{2, 2};
    const Edge outline{.Width = 2, .Tint = {.1f, .05f, .2f}};
    TextBlock label;
    label.SetText(text, {.Font = Face::Text, .Px = 10, .Outline = outline});
    label.Draw(cell.MinCorner() + margin);
}

// Returns the steps that the sheet shows. An offset beyond the start or the end of the trial selects the first or the
// last step.
std::set<int> GetStepsToDraw(int bestStep, const std::vector<int>& stepOffsets) {
    constexpr int lastStep = AbilityTrial::Steps - 1;
    std::set<int> steps;
    for (int offset : stepOffsets) steps.insert(std::clamp(bestStep + offset, 0, lastStep));
    return steps;
}

// Runs the trial of the ability again, and draws several of its steps from left to right. A trial is the same at each
// run, so `BestStep` still shows the best moment.
void RepeatTrialAndDraw(const SheetEntry& entry, const std::vector<int>& stepOffsets, const Rect& firstCell) {
    const std::set<int> stepsToDraw = GetStepsToDraw(entry.BestStep, stepOffsets);
    const std::string label = GetEnumName(entry.Ability->Type) + ", " + entry.Stage.Name;
    Rect nextCell = firstCell;
    auto drawIfSelected = [&](int step, int /*hitCount*/) {
        if (!stepsToDraw.contains(step)) return;
        DrawBattle(nextCell);
        DrawLabel(label, nextCell);
        nextCell.X += nextCell.W;
    };
    AbilityTrial::Run(*entry.Ability, entry.Stage, AbilityTrial::Opponents::Crowd, drawIfSelected);
}

int DivideRoundedUp(int dividend, int divisor) { return (dividend + divisor - 1) / divisor; }

// Divides the sheet into lines of equal height. Each line shows the pictures of one or several entries.
class Grid {
public:
    Grid(int entryCount, const SheetLayout& layout) : picturesPerEntry(int(layout.StepOffsets.size())) {
        entriesPerLine = std::max(1, layout.PicturesPerLine / picturesPerEntry);
        pictureWidth = float(SheetWidth) / float(entriesPerLine * picturesPerEntry);
        const int lineCount = std::max(1, DivideRoundedUp(entryCount, entriesPerLine));
        lineHeight = float(SheetHeight) / float(lineCount);
    }
    // Returns the area of the entry's first picture.
    Rect GetFirstCell(int entryIndex) const {
        const int column = entryIndex % entriesPerLine * picturesPerEntry;
        const int line = entryIndex / entriesPerLine;
        return {float(column) * pictureWidth, float(line) * lineHeight, pictureWidth, lineHeight};
    }

private:
    int picturesPerEntry, entriesPerLine;
    float pictureWidth, lineHeight;
};
}  // namespace

bool DrawAbilitySheet(const std::string& file, const std::vector<SheetEntry>& entries, const SheetLayout& layout) {
    constexpr int resolutionFactor = 3;  // pixels per unit; the renderer converts the coordinates of the cells
    const int entryCount = int(entries.size());
    const Grid grid(entryCount, layout);
    Renderer::SetOffscreenSize(SheetWidth * resolutionFactor, SheetHeight * resolutionFactor);
    Renderer::BeginFrame();
    for (int i = 0; i < entryCount; i++) RepeatTrialAndDraw(entries[i], layout.StepOffsets, grid.GetFirstCell(i));
    const bool isSaved = Renderer::SaveScreenshot(file);
    Renderer::EndFrame();
    return isSaved;
}
