// Looks at a battle in every shape of window, with the hero in the middle of his field and in each of its corners.
#include <filesystem>

#include "app/workshop/scripts/NoMoreCards.h"
#include "battle/enemies/Enemy.h"
#include "battle/fighters/Player.h"
#include "engine/App.h"
#include "engine/screen/Visual.h"
#include "engine/script/Copy.h"
#include "engine/script/Names.h"
#include "engine/script/Script.h"
#include "engine/view/Camera.h"
#include "ui/battle/hud/UIDistanceHubElite.h"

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

// A field without edges is the same everywhere.
std::vector<Place> PlacesOf(const Rect& field, Point here) {
    constexpr float fromEdge = .6f;
    if (field.IsEmpty()) return {{"here", here}};
    Rect in = field.Inset(fromEdge);
    return {{"middle", in.Center()},
            {"upper-left", {in.X, in.Bottom()}},
            {"upper-right", {in.Right(), in.Bottom()}},
            {"lower-left", {in.X, in.Y}},
            {"lower-right", {in.Right(), in.Y}}};
}

// A frame around the whole screen, or a colour over all of it, hides nobody.
bool IsVeil(Box& box) { return box.Extent().X >= Screen::Size().X && box.Extent().Y >= Screen::Size().Y; }

// What lies over a fighter; an empty text if he is seen from head to foot.
std::string Over(const Human& who) {
    constexpr Vec body[] = {{0, 0}, {0, .9f}, {-.35f, .45f}, {.35f, .45f}};
    constexpr float faint = .2f;
    const Space world = Camera::S()->OnScreen();
    for (const SeenBox& seen : Screens::See()) {
        bool isShown = seen.Tint.A >= faint && std::ranges::any_of(seen.What->Visuals(), &Visual::IsLive);
        bool isMarker = &who != Player::S() && seen.What->Owner().GetAbove<UIDistanceItem>();  // it points past him
        if (!isShown || isMarker || IsVeil(*seen.What)) continue;
        bool isOver = std::ranges::any_of(body, [&](Vec part) {
            Point at = world.Out(who.Position() + part);
            return seen.Cut.Has(at) && seen.Area().Has(seen.Place.In(at));
        });
        if (isOver) return Script::PathOf(seen.What->Owner());
    }
    return "";
}

// Whom the player has to keep an eye on.
bool Matters(const Human& who) {
    auto* enemy = dynamic_cast<const Enemy*>(&who);
    return !enemy || enemy->Entity->Rarity != MonsterRarity::Normal;
}

// Who is hidden though he should be seen: the player always, the others where nothing of the HUD is said to be.
std::string Hidden() {
    constexpr float height = 1;
    std::string hidden;
    Rect clear = Camera::S()->Clear();
    if (!clear.Has(Player::S()->Position())) hidden += " The hero is out of sight.";
    for (const Human* who : World::Scene().AllBelow<Human>()) {
        if (who->IsDead() || !who->IsLive() || !Matters(*who)) continue;
        if (who != Player::S() && !clear.Inset(height).Has(who->Position())) continue;
        if (std::string what = Over(*who); !what.empty())
            hidden += " " + what + " lies over " + who->Owner().Name + ".";
    }
    return hidden;
}

// Each look goes on in a copy, which cannot draw on what its parent has opened: a play takes no `shot` before this.
void LookEverywhere(ScriptWords& words) {
    constexpr double cameraComes = 1.2;
    const std::string folder = "build/shots/views/";
    std::string name = words.Text(), faults;
    if (!Player::S()) throw ScriptFault{"nobody fights"};
    std::filesystem::create_directories(folder);
    for (const Shape& shape : shapes)
        for (const Place& place : PlacesOf(Camera::S()->Field, Player::S()->Position()))
            faults += Script::InCopy([&]() -> std::string {
                std::string where = shape.Name() + " " + place.Name;
                Hold unharmed = Player::S()->Shelter();
                NoMoreCards(*Player::S());
                Draw::SetPixels(shape.Width, shape.Height);
                Player::S()->Owner().SetWorldPosition(place.Where);
                Script::Run(cameraComes);
                if (!Script::IsBlind) App::Draw(folder + name + "-" + shape.Name() + "-" + place.Name + ".png");
                std::string hidden = Hidden();
                return hidden.empty() ? "" : "\n  " + where + ":" + hidden;
            });
    if (!faults.empty()) throw ScriptFault{faults};
}
const ScriptCommand everyView(
    "every view NAME",
    "in each shape of window, wherever the hero stands on his field, no panel lies over him or "
    "over anybody beside him; tools/view-sheet shows the pictures",
    LookEverywhere);

// Whom the screen speaks of.
const Human* Named(const std::string& role) {
    if (role == "player") return Player::S();
    for (const Human* who : World::Scene().AllBelow<Human>()) {
        auto* hero = dynamic_cast<const Hero*>(who);
        auto* enemy = dynamic_cast<const Enemy*>(who);
        if (role == "rival" && hero && !hero->IsPlayer) return who;
        if (role == "titan" && hero && hero->IsTitan) return who;
        if (role == "boss" && enemy && enemy->Entity->Rarity == MonsterRarity::Boss) return who;
    }
    return nullptr;
}

ScriptAnswer IsClear(ScriptWords& words) {
    const Human* who = Named(words.Text());
    if (!who) throw ScriptFault{"there is nobody like that", true};
    std::string over = Over(*who);
    bool isSeen = Camera::S()->Clear().Has(who->Position()) && over.empty();
    return {isSeen, isSeen ? "in full sight" : "out of sight " + over};
}
const ScriptQuestion clear("clear player|rival|titan|boss", "he is seen, and no panel lies over him", IsClear);
}  // namespace
