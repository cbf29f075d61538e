#include "app/workshop/ContactSheets.h"

#include <cstdio>
#include <filesystem>

#include "engine/base/Time.h"
#include "engine/pictures/Draw.h"
#include "engine/pictures/TextBlock.h"
#include "engine/screen/Screen.h"
#include "engine/screen/Visual.h"
#include "engine/view/Camera.h"
#include "engine/view/DrawWorld.h"
#include "engine/view/Particles.h"
#include "engine/world/Template.h"
#include "engine/world/Tween.h"
#include "engine/world/World.h"

namespace {
constexpr const char* Folder = "build/gallery";
constexpr float Cell = 335, Gap = 12, Label = 26;  // a full screen is as wide as a cell

// Puts pictures side by side, row below row, sheet after sheet.
class Sheets {
public:
    ~Sheets() { End(); }

    // The free place for one of that size.
    Rect Place(Vec size) {
        if (at.X + size.X > 1080) {
            at = {Gap, at.Y + rowHeight + Gap};
            rowHeight = 0;
        }
        if (count == 0 || at.Y + size.Y + Label > 1920) Begin();
        Rect place{at.X, at.Y, size.X, size.Y};
        at.X += std::max(size.X, 160.f) + Gap;
        rowHeight = std::max(rowHeight, size.Y + Label);
        return place;
    }

private:
    void Begin() {
        End();
        count++;
        at = {Gap, Gap};
        rowHeight = 0;
        Draw::Begin(Color::FromHex("#5A6478"));
    }
    void End() {
        if (count == 0) return;
        char name[40];
        std::snprintf(name, sizeof name, "%s/%03d.png", Folder, count);
        if (Draw::Save(name)) std::puts(name);
        Draw::End();
    }
    Point at{Gap, Gap};
    float rowHeight = 0;
    int count = 0;
};

// What the screen shows, in its own pixels.
Rect Shown() {
    Rect screen{0, 0, Screen::Size().X, Screen::Size().Y}, all;
    for (auto& seen : Screens::See()) {
        Rect area = seen.Bounds().Common(seen.Cut).Common(screen.Inset(-60));  // some pieces hang over a corner
        if (seen.What->Visuals().empty() || area.IsEmpty()) continue;
        if (all.IsEmpty()) all = area;
        float x = std::min(all.X, area.X), y = std::min(all.Y, area.Y);
        all = {x, y, std::max(all.Right(), area.Right()) - x, std::max(all.Bottom(), area.Bottom()) - y};
    }
    return all.IsEmpty() ? all : all.W > 1000 ? all.Common(screen) : all.Inset(-8);
}

// Makes one and tells where it is to be seen.
Rect PutUp(const Template& t) {
    World::ReplaceScene("Gallery");
    Object& screen = World::Scene().AddChild("screen");
    screen.Add<Screen>();
    World::Scene().AddChild("camera").Add<Camera>();
    Object& o = t.Make(t.IsScreen() ? screen : World::Scene());
    o.SetActive(true);
    if (t.IsScreen() && Shown().IsEmpty())  // a panel that waits to be opened
        for (auto& child : o.Children()) child->SetActive(true);
    for (int i = 0; i < 40; i++) {  // lets it pop up, but not begin: it stands alone here
        Time::Advance();
        Tweens::Step();
    }
    if (t.IsScreen()) return Shown();
    auto visuals = o.AllBelow<Visual>();
    bool isSeen = std::ranges::any_of(visuals, [](Visual* v) { return v->IsLive() && !dynamic_cast<Particles*>(v); });
    return isSeen ? Rect::Around({540, 940}, {330, 330}) : Rect();
}

void DrawOne(const Template& t, Sheets& sheets) {
    Rect shown = PutUp(t);
    float scale = std::min({.5f, Cell / shown.W, Cell * 16 / 9 / shown.H});
    Rect place = sheets.Place(shown.Size() * scale);
    {
        Draw::Clip clip(place);
        Draw::Within within(Space::At(place.Corner() - shown.Corner().FromOrigin() * scale, {scale, scale}));
        DrawWorld();
        Screens::Draw();
    }
    TextBlock label;
    label.Set(t.Name, {.Font = Face::Text, .Px = 15}, 0, Align::Left, true);
    label.Draw({place.X, place.Bottom() + 2});
}
}  // namespace

int DrawContactSheets() {
    std::filesystem::remove_all(Folder);
    std::filesystem::create_directories(Folder);
    Draw::SetPixels(1620, 2880);
    std::vector<std::pair<float, const Template*>> byHeight;
    for (const Template* t : Template::All()) {
        Rect shown = t->Name.starts_with("Scene/") ? Rect() : PutUp(*t);
        if (!shown.IsEmpty()) byHeight.emplace_back(shown.H, t);
    }
    std::stable_sort(byHeight.begin(), byHeight.end(), [](auto& a, auto& b) { return a.first > b.first; });
    Sheets sheets;
    for (auto& [height, t] : byHeight) DrawOne(*t, sheets);
    return 0;
}
