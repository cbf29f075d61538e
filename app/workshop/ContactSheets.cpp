// Draws all objects of the game side by side on contact sheets, so that a person can look through them quickly. Each
// object has a cell with its picture and name.
#include "app/workshop/ContactSheets.h"

#include <cstdio>

#include "app/workshop/SheetWriter.h"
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
// Plays only the opening animation. Component updates would need a running game.
void PlayOpeningAnimation() {
    constexpr int stepCount = 40;
    for (int i = 0; i < stepCount; i++) {
        Time::AdvanceOneStep();
        Tweens::Update();
    }
}

// Replaces the scene with one that contains only an instance of the template. Returns the instance.
Object& ReplaceSceneWithObject(const Template& objectTemplate) {
    World::ReplaceScene("ContactSheet");
    World::GetScene().AddChild("camera").AddComponent<Camera>();
    Object& object = objectTemplate.Instantiate(World::GetScene());
    object.SetActive(true);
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
    constexpr float scale = SheetWriter::CellSize / visibleSize;
    Renderer::ClipScope clip(cell);
    Renderer::TransformScope transform(Transform::Create(cell.Center() - visibleCenter * scale, {scale, scale}));
    DrawWorld();
}

void DrawLabelBelow(const Rect& cell, const std::string& text) {
    TextBlock label;
    label.SetText(text, {.Font = Face::Text, .Px = 15});
    label.Draw({cell.X, cell.MaxY() + 2});
}

// Draws the object in the next cell. Some objects show nothing without a running game, so they get no cell.
void AddCellIfVisible(const Template& objectTemplate, SheetWriter& writer) {
    const Object& object = ReplaceSceneWithObject(objectTemplate);
    PlayOpeningAnimation();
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
    SheetWriter writer;  // saves each full sheet, and the last one at the end of this function
    for (const Template* objectTemplate : Template::GetAll()) {
        const bool hasMatchingName = objectTemplate->Name.find(nameFilter) != std::string::npos;
        if (hasMatchingName && CanBeShownWithoutGame(*objectTemplate)) AddCellIfVisible(*objectTemplate, writer);
    }
    if (writer.IsEmpty()) {
        std::fprintf(stderr, "No visible object has a name that contains %s.\n", nameFilter.c_str());
        return 1;
    }
    return 0;
}
