// Draws all objects of the game side by side, so that a person can look through them quickly.
#include "app/workshop/ContactSheets.h"

#include <fmt/format.h>

#include <cstdio>
#include <filesystem>

#include "engine/base/Time.h"
#include "engine/pictures/Renderer.h"
#include "engine/pictures/TextBlock.h"
#include "engine/screen/Visual.h"
#include "engine/view/Camera.h"
#include "engine/view/DrawWorld.h"
#include "engine/view/Particles.h"
#include "engine/world/Template.h"
#include "engine/world/Tween.h"
#include "engine/world/World.h"

namespace {
constexpr const char* SheetFolder = "build/gallery";
constexpr int SheetWidth = 1080, SheetHeight = 1920;
// The saved pictures are larger than the sheet, so that small things are visible.
constexpr float ResolutionFactor = 1.5f;
constexpr float CellSize = 165, Gap = 12, LabelHeight = 26;

// Arranges pictures in rows and saves each full sheet as a file. The destructor saves the last sheet.
class SheetWriter {
public:
    ~SheetWriter() { SaveCurrentSheet(); }

    // Returns the area for the next picture. Starts a new sheet if the current one is full.
    Rect AddCell() {
        const bool isRowFull = position.X + CellSize > SheetWidth;
        if (isRowFull) position = {Gap, position.Y + CellSize + LabelHeight + Gap};
        const bool isSheetFull = position.Y + CellSize + LabelHeight > SheetHeight;
        if (IsEmpty() || isSheetFull) BeginSheet();
        const Rect cell{position.X, position.Y, CellSize, CellSize};
        position.X += CellSize + Gap;
        return cell;
    }
    // Whether no sheet has been started, because there was nothing to draw.
    bool IsEmpty() const { return sheetCount == 0; }

private:
    void SaveCurrentSheet() {
        if (IsEmpty()) return;
        const std::string file = fmt::format("{}/{:03}.png", SheetFolder, sheetCount);
        if (Renderer::SaveScreenshot(file)) std::puts(file.c_str());
        else std::fprintf(stderr, "%s cannot be written.\n", file.c_str());
        Renderer::EndFrame();
    }
    void BeginSheet() {
        SaveCurrentSheet();
        sheetCount++;
        position = {Gap, Gap};
        Renderer::BeginFrame(Color::FromHex("#5A6478"));
    }
    Point position{Gap, Gap};  // upper left corner of the next cell
    int sheetCount = 0;        // number of sheets started so far; the first cell starts the first sheet
};

// Plays only the opening animation. Component updates would need a running game.
void PlayOpeningAnimation() {
    constexpr int stepCount = 40;
    for (int i = 0; i < stepCount; i++) {
        Time::AdvanceOneStep();
        Tweens::Update();
    }
}

// Creates a scene that contains only an instance of the template. Returns the instance.
Object& ShowInNewScene(const Template& objectTemplate) {
    World::ReplaceScene("Gallery");
    World::GetScene().AddChild("camera").AddComponent<Camera>();
    Object& object = objectTemplate.Instantiate(World::GetScene());
    object.SetActive(true);
    PlayOpeningAnimation();
    return object;
}

// Whether the object shows anything except for particles.
bool IsVisible(const Object& object) {
    return std::ranges::any_of(object.FindComponentsInChildren<Visual>(), [](Visual* visual) {
        const bool isParticleEffect = dynamic_cast<Particles*>(visual);
        return visual->IsActive() && !isParticleEffect;
    });
}

// Draws the middle of the current scene.
void DrawScene(const Rect& cell) {
    constexpr float visibleSize = 330;      // width and height of the visible area
    constexpr Vec visibleCenter{540, 940};  // slightly above the middle of the screen, where the object stands
    constexpr float scale = CellSize / visibleSize;
    Renderer::ClipScope clip(cell);
    Renderer::TransformScope transform(Transform::Create(cell.Center() - visibleCenter * scale, {scale, scale}));
    DrawWorld();
}

void DrawLabelBelow(const Rect& cell, const std::string& text) {
    TextBlock label;
    label.SetText(text, {.Font = Face::Text, .Px = 15});
    label.Draw({cell.X, cell.MaxY() + 2});
}

void AddPictureIfVisible(const Template& objectTemplate, SheetWriter& writer) {
    const Object& object = ShowInNewScene(objectTemplate);
    if (!IsVisible(object)) return;
    const Rect cell = writer.AddCell();
    DrawScene(cell);
    DrawLabelBelow(cell, objectTemplate.Name);
}

bool CanBeShownWithoutGame(const Template& objectTemplate) {
    return !objectTemplate.IsScreen() && !objectTemplate.Name.starts_with("Scene/");
}
}  // namespace

int RunObjectGalleryCommand(const std::string& nameFilter) {
    std::filesystem::remove_all(SheetFolder);
    std::filesystem::create_directories(SheetFolder);
    Renderer::SetOffscreenSize(int(SheetWidth * ResolutionFactor), int(SheetHeight * ResolutionFactor));
    SheetWriter writer;
    for (const Template* objectTemplate : Template::GetAll()) {
        const bool hasMatchingName = objectTemplate->Name.find(nameFilter) != std::string::npos;
        if (hasMatchingName && CanBeShownWithoutGame(*objectTemplate)) AddPictureIfVisible(*objectTemplate, writer);
    }
    if (writer.IsEmpty()) {
        std::fprintf(stderr, "No visible object has a name that contains %s.\n", nameFilter.c_str());
        return 1;
    }
    return 0;
}
