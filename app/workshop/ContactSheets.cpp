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
constexpr float Cell = 165, Gap = 12, Label = 26;

// Arranges pictures in rows and saves each full sheet as a file.
class Sheets {
public:
    ~Sheets() { End(); }

    Rect NextPlace() {
        if (at.X + Cell > 1080) at = {Gap, at.Y + Cell + Label + Gap};
        if (count == 0 || at.Y + Cell + Label > 1920) Begin();
        Rect place{at.X, at.Y, Cell, Cell};
        at.X += Cell + Gap;
        return place;
    }
    bool AreEmpty() const { return count == 0; }

private:
    void Begin() {
        End();
        count++;
        at = {Gap, Gap};
        Renderer::BeginFrame(Color::FromHex("#5A6478"));
    }
    void End() {
        if (count == 0) return;
        char name[40];
        std::snprintf(name, sizeof name, "%s/%03d.png", Folder, count);
        if (Renderer::SaveFrame(name)) std::puts(name);
        Renderer::EndFrame();
    }
    Point at{Gap, Gap};
    int count = 0;
};

// Shows an instance of the template in the middle of the screen. Returns false if nothing of it is visible.
bool PutUp(const Template& t) {
    World::ReplaceScene("Gallery");
    World::GetScene().AddChild("camera").Add<Camera>();
    Object& o = t.Instantiate(World::GetScene());
    o.SetActive(true);
    for (int i = 0; i < 40; i++) {  // plays the opening animation, but no updates, which need a running game
        Time::Advance();
        Tweens::Update();
    }
    auto visuals = o.FindAllInChildren<Visual>();
    return std::ranges::any_of(visuals, [](Visual* v) { return v->IsActive() && !dynamic_cast<Particles*>(v); });
}

void DrawOne(const Template& t, Sheets& sheets) {
    constexpr float shown = 330;  // size of the visible area around the middle of the screen, in pixels
    Rect place = sheets.NextPlace();
    {
        Renderer::ClipScope clip(place);
        float scale = Cell / shown;
        Renderer::TransformScope within(Transform::Create(place.Center() - Vec{540, 940} * scale, {scale, scale}));
        DrawWorld();
    }
    TextBlock label;
    label.SetText(t.Name, {.Font = Face::Text, .Px = 15}, 0, Align::Left, true);
    label.Draw({place.X, place.MaxY() + 2});
}
}  // namespace

int DrawContactSheets(const std::string& nameFilter) {
    std::filesystem::remove_all(Folder);
    std::filesystem::create_directories(Folder);
    Renderer::SetOffscreenSize(1620, 2880);
    Sheets sheets;
    for (const Template* t : Template::GetAll()) {
        bool isThing =
            !t->IsScreen() && !t->Name.starts_with("Scene/") && t->Name.find(nameFilter) != std::string::npos;
        if (isThing && PutUp(*t)) DrawOne(*t, sheets);
    }
    if (sheets.AreEmpty()) {
        std::fprintf(stderr, "Nothing that can be seen is called %s.\n", nameFilter.c_str());
        return 1;
    }
    return 0;
}
