// Script commands that check whether panels cover the fighters, in all window shapes and with the hero in the middle
// and in the corners of the field.
#include <fmt/ranges.h>

#include <filesystem>
#include <set>

#include "app/workshop/scripts/DisableLevelUps.h"
#include "app/workshop/scripts/PanelCover.h"
#include "battle/enemies/Enemy.h"
#include "battle/fighters/Player.h"
#include "engine/App.h"
#include "engine/base/Time.h"
#include "engine/script/Copy.h"
#include "engine/script/Names.h"
#include "engine/script/Script.h"
#include "engine/view/Camera.h"
#include "engine/view/DrawWorld.h"
#include "save/Tuning.h"
#include "ui/battle/BattleScene.h"

namespace {
struct Shape {
    int Width, Height;
    std::string Name() const { return std::to_string(Width) + "x" + std::to_string(Height); }
};
const Shape shapes[] = {{1080, 1920}, {1080, 2400}, {1536, 2048}, {1920, 1080}, {2560, 1080}};

struct Place {
    std::string Name;
    Point Where;
};

// Returns the hero positions to check. In an endless field, one position is enough.
std::vector<Place> PlacesOf(const Rect& field, Point here) {
    constexpr float fromEdge = .6f;
    if (field.IsEmpty()) return {{"here", here}};
    Rect in = field.Inset(fromEdge);
    return {{"middle", in.Center()},
            {"upper-left", {in.X, in.MaxY()}},
            {"upper-right", {in.MaxX(), in.MaxY()}},
            {"lower-left", {in.X, in.Y}},
            {"lower-right", {in.MaxX(), in.Y}}};
}

// Returns the path of a panel that covers part of the fighter, or an empty text.
std::string Over(const Human& who) {
    for (const VisibleBox& panel : PanelCover::GetOpaquePanels()) {
        bool isBesideHim =
            &who != Player::S() &&
            PanelCover::IsEnemyMarker(panel);  // a marker points at an enemy beside it, so it does not hide one
        if (!isBesideHim && PanelCover::Hides(panel, who)) return Script::GetPath(panel.Source->Owner());
    }
    return "";
}

// Whether the fighter is important for the player. Normal enemies are not.
bool Matters(const Human& who) {
    auto* enemy = dynamic_cast<const Enemy*>(&who);
    return !enemy || enemy->Entity->Rarity != MonsterRarity::Normal;
}

// Returns a description of all covered fighters. The player must always be visible, the others only outside of the
// areas that the HUD occupies.
std::string Hidden() {
    constexpr float height = 1;
    std::string hidden;
    Rect clear = Camera::S()->GetUncoveredArea();
    if (!clear.Contains(Player::S()->Position())) hidden += " The hero is out of sight.";
    for (const Human* who : World::GetScene().FindAllInChildren<Human>()) {
        if (who->IsDead() || !who->IsActive() || !Matters(*who)) continue;
        if (who != Player::S() && !clear.Inset(height).Contains(who->Position())) continue;
        if (std::string what = Over(*who); !what.empty())
            hidden += " " + what + " lies over " + who->Owner().Name + ".";
    }
    return hidden;
}

// Moves all fighters close together, with heroes as large as late in an arena battle. Returns a description of the
// fighters that are drawn over the player's health bar.
std::string HiddenInThrong() {
    constexpr int levelsGained = 7, sides = 5;
    constexpr float apart = .8f, growing = .3f;
    Player& player = *Player::S();
    std::vector<Hold> grown;
    Direction side = Direction::FromDegrees(-90);
    for (Human* who : World::GetScene().FindAllInChildren<Human>()) {
        if (auto* hero = dynamic_cast<Hero*>(who))
            grown.push_back(hero->IncreaseSize(Tuning().ScaleGiantPvp * levelsGained));
        if (who == &player) continue;
        who->Owner().SetWorldPosition(player.Position() + side * apart);
        side = side.Rotated(360.f / sides);
    }
    Script::RunFor(growing);
    std::string hidden;
    for (const Object* what : FindObjectsDrawnOver(*player.objHp->Get<Box>())) {
        auto* who = what->FindInParents<Human>();
        if (who && who != &player) hidden += " " + who->Owner().Name + " lies over the player's health.";
    }
    return hidden;
}

// Checks all window shapes and positions, each in a forked process. A forked process cannot use a renderer that its
// parent has opened, so the script must not take screenshots before.
void LookEverywhere(ScriptWords& words) {
    constexpr double cameraComes = 1.2;
    const std::string folder = "build/shots/views/";
    std::string name = words.ReadText(), errors;
    if (!Player::S()) throw ScriptError{"nobody fights"};
    std::filesystem::create_directories(folder);
    auto look = [&](const Shape& shape, const Place& place, std::string (*hidden)()) {
        errors += Script::RunInFork([&]() -> std::string {
            std::string where = shape.Name() + " " + place.Name;
            Hold unharmed = Player::S()->Protect();
            DisableLevelUps(*Player::S());
            Renderer::SetOffscreenSize(shape.Width, shape.Height);
            Player::S()->Owner().SetWorldPosition(place.Where);
            Script::RunFor(cameraComes);
            std::string found = hidden();
            if (!Script::SkipsScreenshots)
                App::DrawFrame(folder + name + "-" + shape.Name() + "-" + place.Name + ".png");
            return found.empty() ? "" : "\n  " + where + ":" + found;
        });
    };
    for (const Shape& shape : shapes)
        for (const Place& place : PlacesOf(Camera::S()->FieldBounds, Player::S()->Position()))
            look(shape, place, Hidden);
    look(shapes[0], {"throng", Player::S()->Position()}, HiddenInThrong);
    if (!errors.empty()) throw ScriptError{errors};
}
const ScriptCommand everyView("every view NAME",
                              "fails if a panel or a crowd covers the hero anywhere on the field, in any window shape; "
                              "tools/view-sheet shows the pictures",
                              LookEverywhere);

// Whether the player can walk and an opponent is alive.
bool IsFighting() {
    const Player* player = Player::S();
    bool isFree = player && !player->IsDead() && !player->Rooted && !Time::IsPaused() && !Time::IsInterrupted();
    return isFree && std::ranges::any_of(World::GetScene().FindAllInChildren<Human>(), [&](const Human* who) {
               bool isFighter = dynamic_cast<const Enemy*>(who) || dynamic_cast<const Hero*>(who);
               return who != player && isFighter && who->IsActive() && !who->IsDead();
           });
}

// Whether the panel is below the battle view and intercepts touches that should control the joystick.
bool IsInTheWay(const VisibleBox& panel, const Rect& view) {
    const Object& owner = panel.Source->Owner();
    return panel.GetScreenBounds().Center().Y > view.MaxY() && Screens::BlocksTouches(*panel.Source) &&
           !Screens::FindTouchable(&owner);
}

// Returns the panels that cover the battle view or the area for the joystick.
std::set<std::string> Intruders() {
    constexpr float rim = 12;  // tolerance in pixels for shadows and rounded corners
    std::set<std::string> intruders;
    const Rect view = Screens::FindVisibleBox(BattleScene::S()->view->Owner())->GetScreenBounds().Inset(rim);
    for (const VisibleBox& panel : PanelCover::GetOpaquePanels())
        if (!PanelCover::IsEnemyMarker(panel) && !panel.Source->Owner().FindInParents<Joystick>() &&
            (!panel.GetScreenBounds().Intersection(panel.ClipArea).Intersection(view).IsEmpty() ||
             IsInTheWay(panel, view)))
            intruders.insert(Script::GetPath(panel.Source->Owner()));
    return intruders;
}

// Returns the panels that cover a marker of an enemy outside of the screen.
std::set<std::string> OverMarkers() {
    std::set<std::string> hiding;
    std::vector<Point> markers;
    for (const VisibleBox& panel : PanelCover::GetOpaquePanels()) {
        if (PanelCover::IsEnemyMarker(panel)) markers.push_back(panel.ToScreen.Origin);
        else if (std::ranges::any_of(
                     markers, [&](Point at) { return panel.GetLocalArea().Contains(panel.ToScreen.ApplyInverse(at)); }))
            hiding.insert(Script::GetPath(panel.Source->Owner()) + " lies over a marker");
    }
    return hiding;
}

const ScriptCondition overMarkers("over markers", "a panel covers a marker", [](ScriptWords&) {
    std::set<std::string> hiding = OverMarkers();
    return ScriptResult{!hiding.empty(), fmt::format("{}", fmt::join(hiding, ", "))};
});

void WatchView(ScriptWords& words) {
    constexpr double glance = .1;
    std::set<std::string> errors;
    for (double left = words.ReadNumber(); left > 0; left -= glance) {
        Script::RunFor(glance);
        if (!IsFighting()) continue;
        errors.merge(Intruders());
        errors.merge(OverMarkers());
    }
    if (!errors.empty()) throw ScriptError{fmt::format("\n  {}", fmt::join(errors, "\n  "))};
}
const ScriptCommand watchView("watch view SECONDS",
                              "fails if an announcement or panel covers the fight or a marker during this time",
                              WatchView);

// Returns the first fighter with this role, or nullptr.
const Human* Named(const std::string& role) {
    if (role == "player") return Player::S();
    for (const Human* who : World::GetScene().FindAllInChildren<Human>()) {
        auto* hero = dynamic_cast<const Hero*>(who);
        auto* enemy = dynamic_cast<const Enemy*>(who);
        if (role == "rival" && hero && !hero->IsPlayer) return who;
        if (role == "titan" && hero && hero->IsTitan) return who;
        if (role == "boss" && enemy && enemy->Entity->Rarity == MonsterRarity::Boss) return who;
    }
    return nullptr;
}

ScriptResult IsClear(ScriptWords& words) {
    const Human* who = Named(words.ReadText());
    if (!who) throw ScriptError{"there is nobody like that", true};
    std::string over = Over(*who);
    bool isSeen = Camera::S()->GetUncoveredArea().Contains(who->Position()) && over.empty();
    return {isSeen, isSeen ? "in full sight" : "out of sight " + over};
}
const ScriptCondition clear("clear player|rival|titan|boss", "the fighter is visible, and no panel covers it", IsClear);
}  // namespace
