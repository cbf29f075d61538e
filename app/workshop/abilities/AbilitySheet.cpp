#include "app/workshop/abilities/AbilitySheet.h"

#include "battle/fighters/Player.h"
#include "engine/pictures/Renderer.h"
#include "engine/pictures/TextBlock.h"
#include "engine/view/Camera.h"
#include "engine/view/DrawWorld.h"
#include "save/Search.h"

namespace {
// Draws the area around the hero.
void DrawBattle(const Rect& cell) {
    constexpr float maxWidth = 11, maxHeight = 14;  // size of the visible area, in world units
    const Transform worldToScreen = Camera::GetCurrent()->GetWorldToScreenTransform();
    const float scale = std::max(cell.W / maxWidth, cell.H / maxHeight) / worldToScreen.XAxis.X;
    const Vec heroPosition = worldToScreen.Apply(Player::S()->Position()).ToVec();
    Renderer::ClipScope clip(cell);
    Renderer::TransformScope transform(Transform::Create(cell.Center() - heroPosition * scale, {scale, scale}));
    DrawWorld();
}

void DrawLabel(const std::string& text, Point corner) {
    const Edge outline{.Width = 2, .Tint = {.1f, .05f, .2f}};
    TextBlock label;
    label.SetText(text, {.Font = Face::Text, .Px = 10, .Outline = outline});
    label.Draw(corner);
}

// Uses the ability in a test battle and draws the hero at several moments, from left to right.
void DrawMoments(const SheetEntry& entry, const std::vector<int>& stepOffsets, Rect cell) {
    std::vector<int> drawnSteps;
    for (int offset : stepOffsets)
        drawnSteps.push_back(std::clamp(entry.BestStep + offset, 0, AbilityTrial::Steps - 1));
    const std::string label = GetEnumName(entry.Ability->Type) + ", " + entry.Stage.Name;
    auto drawIfSelected = [&](int step, int hitCount) {
        if (!Contains(drawnSteps, step)) return;
        DrawBattle(cell);
        DrawLabel(label, cell.MinCorner() + Vec{2, 2});
        cell.X += cell.W;
    };
    AbilityTrial::Run(*entry.Ability, entry.Stage, AbilityTrial::Opponents::Crowd, drawIfSelected);
}

int DivideRoundedUp(int dividend, int divisor) { return (dividend + divisor - 1) / divisor; }
}  // namespace

bool DrawAbilitySheet(const std::string& file, const std::vector<SheetEntry>& entries, const SheetLayout& layout) {
    // Uses the aspect ratio of a phone, because some abilities depend on the visible area.
    constexpr int sheetWidth = 1080, sheetHeight = 1920, pixelsPerUnit = 3;
    const int entryCount = int(entries.size());
    const int picturesPerEntry = int(layout.StepOffsets.size());
    const int entriesPerLine = layout.PicturesPerLine / picturesPerEntry;
    const int lineCount = std::max(1, DivideRoundedUp(entryCount, entriesPerLine));
    const Vec cellSize{float(sheetWidth) / float(layout.PicturesPerLine), float(sheetHeight) / float(lineCount)};
    Renderer::SetOffscreenSize(sheetWidth * pixelsPerUnit, sheetHeight * pixelsPerUnit);
    Renderer::BeginFrame();
    for (int i = 0; i < entryCount; i++) {
        const float x = float(i % entriesPerLine) * cellSize.X * float(picturesPerEntry);
        const float y = float(i / entriesPerLine) * cellSize.Y;
        DrawMoments(entries[i], layout.StepOffsets, {x, y, cellSize.X, cellSize.Y});
    }
    const bool isSaved = Renderer::SaveScreenshot(file);
    Renderer::EndFrame();
    return isSaved;
}
