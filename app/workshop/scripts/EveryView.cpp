// Script commands that check whether panels cover the fighters. They test all window shapes, with the hero in the
// middle and in the corners of the field.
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
struct WindowShape {
    int Width, Height;
    std::string Name() const { return std::to_string(Width) + "x" + std::to_string(Height); }
};
const WindowShape windowShapes[] = {{1080, 1920}, {1080, 2400}, {1536, 2048}, {1920, 1080}, {2560, 1080}};

struct HeroPosition {
    std::string Name;
    Point Position;
};

// Returns the hero positions to check. In an endless field, the current position is enough.
std::vector<HeroPosition> GetHeroPositions(const Rect& field, Point currentPosition) {
    constexpr float margin = .6f;
    if (field.IsEmpty()) return {{"here", currentPosition}};
    Rect area = field.Inset(margin);
    return {{"middle", area.Center()},
            {"upper-left", {area.X, area.MaxY()}},
            {"upper-right", {area.MaxX(), area.MaxY()}},
            {"lower-left", {area.X, area.Y}},
            {"lower-right", {area.MaxX(), area.Y}}};
}

// Returns the path of a panel that covers a part of the fighter, or an empty text if the fighter is fully visible.
std::string FindCoveringPanel(const Human& fighter) {
    for (const VisibleBox& panel : PanelCover::GetOpaquePanels()) {
        // A marker that points at an enemy may overlap it.
        bool isHarmlessMarker = &fighter != Player::S() && PanelCover::IsEnemyDistanceMarker(panel);
        if (!isHarmlessMarker && PanelCover::CoversFighter(panel, fighter))
            return Script::GetObjectPath(panel.SourceBox->Owner());
    }
    return "";
}

// Whether panels must not cover this fighter. They may cover normal enemies.
bool IsImportant(const Human& fighter) {
    auto* enemy = dynamic_cast<const Enemy*>(&fighter);
    return !enemy || enemy->Entity->Rarity != MonsterRarity::Normal;
}

// Returns a description of all covered fighters. The player must always be visible. Other fighters may be covered in
// the areas of the HUD.
std::string DescribeHiddenFighters() {
    constexpr float fighterHeight = 1;
    std::string description;
    Rect uncoveredArea = Camera::GetCurrent()->GetUnobstructedArea();
    if (!uncoveredArea.Contains(Player::S()->Position())) description += " The hero is not visible.";
    for (const Human* fighter : World::GetScene().FindComponentsInChildren<Human>()) {
        if (fighter->IsDead() || !fighter->IsActive() || !IsImportant(*fighter)) continue;
        if (fighter != Player::S() && !uncoveredArea.Inset(fighterHeight).Contains(fighter->Position())) continue;
        if (std::string panel = FindCoveringPanel(*fighter); !panel.empty())
            description += " " + panel + " covers " + fighter->Owner().Name + ".";
    }
    return description;
}

// Moves all fighters close to the player and enlarges the heroes, which also happens late in an arena battle. Returns a
// description of the fighters that cover the player's health bar.
std::string DescribeHiddenHealthBar() {
    constexpr int levelsGained = 7, positionCount = 5;
    constexpr float distance = .8f, growthDuration = .3f;
    Player& player = *Player::S();
    std::vector<Hold> sizeBonuses;
    Direction direction = Direction::FromDegrees(-90);
    for (Human* fighter : World::GetScene().FindComponentsInChildren<Human>()) {
        if (auto* hero = dynamic_cast<Hero*>(fighter))
            sizeBonuses.push_back(hero->IncreaseSize(Tuning().ScaleGiantPvp * levelsGained));
        if (fighter == &player) continue;
        fighter->Owner().SetWorldPosition(player.Position() + direction * distance);
        direction = direction.Rotated(360.f / positionCount);
    }
    Script::SimulateGame(growthDuration);
    std::string description;
    for (const Object* object : FindObjectsDrawnOver(*player.objHp->GetComponent<Box>())) {
        auto* fighter = object->FindComponentInParents<Human>();
        if (fighter && fighter != &player)
            description += " " + fighter->Owner().Name + " covers the player's health bar.";
    }
    return description;
}

// Checks all window shapes and positions, each in a forked process.
// A forked process cannot use a renderer that its parent has opened, so the script must not take screenshots before
// this command.
void CheckAllViews(ScriptWords& words) {
    constexpr double cameraDelay = 1.2;
    const std::string folder = "build/shots/views/";
    std::string name = words.ReadText(), errors;
    if (!Player::S()) throw ScriptError{"there is no battle"};
    std::filesystem::create_directories(folder);
    auto checkView = [&](const WindowShape& window, const HeroPosition& heroPosition, std::string (*findProblem)()) {
        errors += Script::RunInFork([&]() -> std::string {
            std::string label = window.Name() + " " + heroPosition.Name;
            Hold immunity = Player::S()->Protect();
            DisableLevelUps(*Player::S());
            Renderer::SetOffscreenSize(window.Width, window.Height);
            Player::S()->Owner().SetWorldPosition(heroPosition.Position);
            Script::SimulateGame(cameraDelay);
            std::string problem = findProblem();
            if (!Script::SkipsScreenshots)
                App::DrawFrame(folder + name + "-" + window.Name() + "-" + heroPosition.Name + ".png");
            return problem.empty() ? "" : "\n  " + label + ":" + problem;
        });
    };
    for (const WindowShape& window : windowShapes)
        for (const HeroPosition& heroPosition :
             GetHeroPositions(Camera::GetCurrent()->FieldBounds, Player::S()->Position()))
            checkView(window, heroPosition, DescribeHiddenFighters);
    checkView(windowShapes[0], {"throng", Player::S()->Position()}, DescribeHiddenHealthBar);
    if (!errors.empty()) throw ScriptError{errors};
}
const ScriptCommand everyView("every view NAME",
                              "fails if a panel or a crowd covers the hero anywhere on the field, in any window shape; "
                              "tools/view-sheet shows the pictures",
                              CheckAllViews);

// Whether the player can walk and at least one opponent is alive.
bool IsFighting() {
    const Player* player = Player::S();
    bool canWalk = player && !player->IsDead() && !player->Rooted && !Time::IsPaused() && !Time::IsInterrupted();
    return canWalk &&
           std::ranges::any_of(World::GetScene().FindComponentsInChildren<Human>(), [&](const Human* fighter) {
               bool isFighter = dynamic_cast<const Enemy*>(fighter) || dynamic_cast<const Hero*>(fighter);
               return fighter != player && isFighter && fighter->IsActive() && !fighter->IsDead();
           });
}

// Whether the panel is below the battle view and blocks touches that should control the joystick.
bool BlocksJoystick(const VisibleBox& panel, const Rect& view) {
    const Object& owner = panel.SourceBox->Owner();
    return panel.GetScreenBounds().Center().Y > view.MaxY() && Screens::BlocksTouches(*panel.SourceBox) &&
           !Screens::FindTouchableInParents(&owner);
}

// Returns the panels that cover the battle view or the touch area of the joystick.
std::set<std::string> FindPanelsInView() {
    constexpr float tolerance = 12;  // in pixels; allows for shadows and rounded corners
    std::set<std::string> panelsInView;
    const Rect view =
        Screens::FindVisibleBox(BattleScene::GetCurrent()->view->Owner())->GetScreenBounds().Inset(tolerance);
    for (const VisibleBox& panel : PanelCover::GetOpaquePanels()) {
        if (PanelCover::IsEnemyDistanceMarker(panel) || panel.SourceBox->Owner().FindComponentInParents<Joystick>())
            continue;
        Rect visibleBounds = panel.GetScreenBounds().Intersection(panel.ClipArea);
        bool coversView = !visibleBounds.Intersection(view).IsEmpty();
        if (coversView || BlocksJoystick(panel, view))
            panelsInView.insert(Script::GetObjectPath(panel.SourceBox->Owner()));
    }
    return panelsInView;
}

// Returns the panels that cover the markers of enemies outside of the screen.
std::set<std::string> FindPanelsOverMarkers() {
    std::set<std::string> covering;
    std::vector<Point> markers;
    for (const VisibleBox& panel : PanelCover::GetOpaquePanels()) {
        if (PanelCover::IsEnemyDistanceMarker(panel)) markers.push_back(panel.ToScreen.Origin);
        else if (std::ranges::any_of(markers, [&](Point marker) {
                     return panel.GetLocalArea().Contains(panel.ToScreen.ApplyInverse(marker));
                 }))
            covering.insert(Script::GetObjectPath(panel.SourceBox->Owner()) + " covers a marker");
    }
    return covering;
}

const ScriptCondition overMarkersCondition("over markers", "a panel covers a marker", [](ScriptWords&) {
    std::set<std::string> covering = FindPanelsOverMarkers();
    return ScriptResult{!covering.empty(), fmt::format("{}", fmt::join(covering, ", "))};
});

void WatchView(ScriptWords& words) {
    constexpr double interval = .1;
    std::set<std::string> errors;
    for (double remaining = words.ReadNumber(); remaining > 0; remaining -= interval) {
        Script::SimulateGame(interval);
        if (!IsFighting()) continue;
        errors.merge(FindPanelsInView());
        errors.merge(FindPanelsOverMarkers());
    }
    if (!errors.empty()) throw ScriptError{fmt::format("\n  {}", fmt::join(errors, "\n  "))};
}
const ScriptCommand watchView("watch view SECONDS",
                              "fails if an announcement or panel covers the fight or a marker during this time",
                              WatchView);

// Returns the first fighter with this role, or nullptr if there is none.
const Human* FindByRole(const std::string& role) {
    if (role == "player") return Player::S();
    for (const Human* fighter : World::GetScene().FindComponentsInChildren<Human>()) {
        auto* hero = dynamic_cast<const Hero*>(fighter);
        auto* enemy = dynamic_cast<const Enemy*>(fighter);
        if (role == "rival" && hero && !hero->IsPlayer) return fighter;
        if (role == "titan" && hero && hero->IsTitan) return fighter;
        if (role == "boss" && enemy && enemy->Entity->Rarity == MonsterRarity::Boss) return fighter;
    }
    return nullptr;
}

ScriptResult IsVisible(ScriptWords& words) {
    const Human* fighter = FindByRole(words.ReadText());
    if (!fighter) throw ScriptError{"there is no such fighter", true};
    std::string coveringPanel = FindCoveringPanel(*fighter);
    bool isVisible = Camera::GetCurrent()->GetUnobstructedArea().Contains(fighter->Position()) && coveringPanel.empty();
    return {isVisible, isVisible ? "a visible fighter" : "a hidden fighter " + coveringPanel};
}
const ScriptCondition clearCondition("clear player|rival|titan|boss", "the fighter is visible, and no panel covers it",
                                     IsVisible);
}  // namespace
