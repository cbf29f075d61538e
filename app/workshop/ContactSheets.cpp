#include "app/workshop/ContactSheets.h"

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
constexpr const char* Folder = "build/gallery";
constexpr float SheetWidth = 1080, SheetHeight = 1920;
constexpr float CellSize = 165, Gap = 12, LabelHeight = 26;

// Arranges pictures in rows and saves each full sheet as a file.
class SheetWriter {
public:
    ~SheetWriter() { SaveSheet(); }

    Rect GetNextCell() {
        if (position.X + CellSize > SheetWidth) position = {Gap, position.Y + CellSize + LabelHeight + Gap};
        if (count == 0 || position.Y + CellSize + LabelHeight > SheetHeight) BeginSheet();
        Rect cell{position.X, position.Y, CellSize, CellSize};
        position.X += CellSize + Gap;
        return cell;
    }
    bool IsEmpty() const { return count == 0; }

private:
    void BeginSheet() {
        SaveSheet();
        count++;
        position = {Gap, Gap};
        Renderer::BeginFrame(Color::FromHex("#5A6478"));
    }
    void SaveSheet() {
        if (count == 0) return;
        char name[40];
        std::snprintf(name, sizeof name, "%s/%03d.png", Folder, count);
        if (Renderer::SaveScreenshot(name)) std::puts(name);
        Renderer::EndFrame();
    }
    Point position{Gap, Gap};
    int count = 0;
};

// Shows an instance of the template in the middle of the screen. Returns false if the instance is invisible.
bool ShowTemplate(const Template& item) {
    World::ReplaceScene("Gallery");
    World::GetScene().AddChild("camera").AddComponent<Camera>();
    Object& object = item.Instantiate(World::GetScene());
    object.SetActive(true);
    // Plays only the opening animation. Component updates would need a running game.
    constexpr int animationSteps = 40;
    for (int i = 0; i < animationSteps; i++) {
        Time::AdvanceOneStep();
        Tweens::Update();
    }
    auto visuals = object.FindComponentsInChildren<Visual>();
    return std::ranges::any_of(visuals,
                               [](Visual* visual) { return visual->IsActive() && !dynamic_cast<Particles*>(visual); });
}

void DrawCell(const Template& item, SheetWriter& writer) {
    constexpr float visibleSize = 330;  // size of the visible area, in pixels
    constexpr Vec visibleCenter{540, 940};
    Rect cell = writer.GetNextCell();
    {
        Renderer::ClipScope clip(cell);
        float scale = CellSize / visibleSize;
        Renderer::TransformScope transform(Transform::Create(cell.Center() - visibleCenter * scale, {scale, scale}));
        DrawWorld();
    }
    TextBlock label;
    label.SetText(item.Name, {.Font = Face::Text, .Px = 15}, 0, Align::Left, true);
    label.Draw({cell.X, cell.MaxY() + 2});
}
}  // namespace

int DrawContactSheets(const std::string& nameFilter) {
    std::filesystem::remove_all(Folder);
    std::filesystem::create_directories(Folder);
    constexpr int PixelWidth = 1620, PixelHeight = 2880;
    Renderer::SetOffscreenSize(PixelWidth, PixelHeight);
    SheetWriter writer;
    for (const Template* item : Template::GetAll()) {
        bool isSelected =
            !item->IsScreen() && !item->Name.starts_with("Scene/") && item->Name.find(nameFilter) != std::string::npos;
        if (isSelected && ShowTemplate(*item)) DrawCell(*item, writer);
    }
    if (writer.IsEmpty()) {
        std::fprintf(stderr, "No visible object has a name that contains %s.\n", nameFilter.c_str());
        return 1;
    }
    return 0;
}
