#include "app/workshop/abilities/AbilitySheet.h"

#include "battle/fighters/Player.h"
#include "engine/pictures/Renderer.h"
#include "engine/pictures/TextBlock.h"
#include "engine/view/Camera.h"
#include "engine/view/DrawWorld.h"

namespace {
// Draws the area around the hero into a cell of the sheet, with a label.
void DrawCell(Rect cell, const std::string& name) {
    constexpr float maxWidth = 11, maxHeight = 14;  // size of the visible area, in world units
    {
        Renderer::ClipScope clip(cell);
        Transform world = Camera::GetCurrent()->GetWorldToScreenTransform();
        float scale = std::max(cell.W / maxWidth, cell.H / maxHeight) / world.XAxis.X;
        Vec hero = world.Apply(Player::S()->Position()).ToVec();
        Renderer::TransformScope transform(Transform::Create(cell.Center() - hero * scale, {scale, scale}));
        DrawWorld();
    }
    TextBlock label;
    label.SetText(name, {.Font = Face::Text, .Px = 10, .Outline = {2, Color{.1f, .05f, .2f}}}, 0, Align::Left, true);
    label.Draw({cell.X + 2, cell.Y + 2});
}

// Runs the ability once and draws the hero at several moments, from left to right.
void DrawMoments(const SheetRow& row, const std::vector<int>& moments, Rect cell) {
    std::vector<int> steps;
    for (int moment : moments) steps.push_back(std::clamp(row.BestMoment + moment, 0, AbilityTrial::Steps - 1));
    AbilityTrial::Run(*row.Ability, row.Stage, AbilityTrial::Opponents::Crowd, [&](int step, int) {
        if (std::ranges::count(steps, step) == 0) return;
        DrawCell(cell, GetEnumName(row.Ability->Type) + ", " + row.Stage.Name);
        cell.X += cell.W;
    });
}
}  // namespace

bool DrawAbilitySheet(const std::string& file, const std::vector<SheetRow>& rows, const std::vector<int>& stepOffsets,
                      int picturesPerLine) {
    int rowsPerLine = picturesPerLine / int(stepOffsets.size());
    int lines = std::max(1, (int(rows.size()) + rowsPerLine - 1) / rowsPerLine);
    // Uses the aspect ratio of a phone, because some abilities depend on the visible area.
    Renderer::SetOffscreenSize(3240, 5760);
    Renderer::BeginFrame();
    Vec size{1080.f / float(picturesPerLine), 1920.f / float(lines)};
    for (int i = 0; i < int(rows.size()); i++) {
        Rect firstCell{float(i % rowsPerLine) * size.X * float(stepOffsets.size()), float(i / rowsPerLine) * size.Y,
                       size.X, size.Y};
        DrawMoments(rows[i], stepOffsets, firstCell);
    }
    bool saved = Renderer::SaveScreenshot(file);
    Renderer::EndFrame();
    return saved;
}
