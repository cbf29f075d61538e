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
#include "engine/view/CoveringObjects.h"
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
    const bool isEndless = field.IsEmpty();
    if (isEndless) return {{"here", currentPosition}};
    constexpr float margin = .6f;
    const Rect area = field.Inset(margin);
    return {{"middle", area.Center()},
            {"upper-left", {area.X, area.MaxY()}},
            {"upper-right", {area.MaxX(), area.MaxY()}},
            {"lower-left", {area.X, area.Y}},
            {"lower-right", {area.MaxX(), area.Y}}};
}

// Returns the path of a panel that covers a part of the fighter, or an empty string if the fighter is fully visible.
std::string FindCoveringPanel(const Human& fighter) {
    for (const VisibleBox& panel : PanelCover::GetOpaquePanels()) {
        // A marker that points at an enemy may overlap it.
        const bool isHarmlessMarker = &fighter != GetPlayer() && PanelCover::IsEnemyDistanceMarker(panel);
        if (!isHarmlessMarker && PanelCover::CoversFighter(panel, fighter))
            return Script::GetObjectPath(panel.SourceBox->Owner());
    }
    return "";
}

bool IsNormalEnemy(const Human& fighter) {
    const auto* enemy = dynamic_cast<const Enemy*>(&fighter);
    return enemy && enemy->Entity->Rarity == MonsterRarity::Normal;
}

// Whether panels must not cover this fighter. The player must always be visible. Strong enemies and other heroes must
// be visible in the area without the HUD. Normal enemies may be covered.
bool MustBeVisible(const Human& fighter, const Rect& areaWithoutHud) {
    constexpr float fighterHeight = 1;
    if (fighter.IsDead() || !fighter.IsActive()) return false;
    if (&fighter == GetPlayer()) return true;
    return !IsNormalEnemy(fighter) && areaWithoutHud.Inset(fighterHeight).Contains(fighter.Position());
}

// Checks that no panel covers an important fighter. Returns a description of all fighters that are covered by mistake.
std::string CheckFighters() {
    std::string description;
    const Rect areaWithoutHud = Camera::GetCurrent()->GetUnobstructedArea();
    if (!areaWithoutHud.Contains(GetPlayer()->Position())) description += " The hero is not visible.";
    for (const Human* fighter : World::GetScene().FindComponentsInChildren<Human>()) {
        if (!MustBeVisible(*fighter, areaWithoutHud)) continue;
        const std::string panel = FindCoveringPanel(*fighter);
        if (!panel.empty()) description += " " + panel + " covers " + fighter->Owner().Name + ".";
    }
    return description;
}

// Enlarges all heroes to the size that they usually have at the end of an arena battle. The heroes shrink when the
// returned holds are released.
std::vector<ScopedHold> EnlargeHeroes() {
    constexpr int levelsGained = 7;
    std::vector<ScopedHold> sizeBonuses;
    for (Hero* hero : World::GetScene().FindComponentsInChildren<Hero>())
        sizeBonuses.push_back(hero->AddSizeBonus(Tuning().ScaleGiantPvp * levelsGained));
    return sizeBonuses;
}

// Moves all other fighters close to the player.
void CrowdAroundPlayer() {
    constexpr int positionCount = 5;
    constexpr float distance = .8f;
    const Player& player = *GetPlayer();
    Direction direction = Direction::FromDegrees(-90);
    for (const Human* fighter : World::GetScene().FindComponentsInChildren<Human>()) {
        if (fighter == &player) continue;
        fighter->Owner().SetWorldPosition(player.Position() + direction * distance);
        direction = direction.Rotated(360.f / positionCount);
    }
}

std::string DescribeFightersOverHealthBar(const Player& player) {
    const Box& bar = *player.objHp->GetComponent<Box>();
    std::string description;
    for (const Object* object : FindObjectsDrawnOverRootBox(bar)) {
        const auto* fighter = object->FindComponentInParents<Human>();
        const bool isOtherFighter = fighter && fighter != &player;
        if (isOtherFighter) description += " " + fighter->Owner().Name + " covers the player's health bar.";
    }
    return description;
}

// Enlarges the other heroes and moves them around the player. Then checks that they do not cover the player's health
// bar. Returns a description of those that do.
std::string GatherCrowdAndCheckHealthBar() {
    constexpr float growthDuration = .3f;  // seconds
    const std::vector<ScopedHold> enlargedHeroes = EnlargeHeroes();
    CrowdAroundPlayer();
    Script::SimulateGame(growthDuration);
    return DescribeFightersOverHealthBar(*GetPlayer());
}

// A window and a position of the hero, and the check to make there.
struct ViewTest {
    WindowShape Window;
    HeroPosition Hero;
    std::string (*Check)();  // returns a description of the problem, or an empty string if there is none
};

std::vector<ViewTest> CreateViewTests() {
    const Rect& field = Camera::GetCurrent()->FieldBounds;
    const Point currentPosition = GetPlayer()->Position();
    std::vector<ViewTest> tests;
    for (const WindowShape& window : windowShapes)
        for (const HeroPosition& heroPosition : GetHeroPositions(field, currentPosition))
            tests.push_back({.Window = window, .Hero = heroPosition, .Check = CheckFighters});

    const WindowShape& anyWindow = windowShapes[0];  // the drawing order is the same in all windows
    const HeroPosition unchangedPosition{"throng", currentPosition};
    tests.push_back({.Window = anyWindow, .Hero = unchangedPosition, .Check = GatherCrowdAndCheckHealthBar});
    return tests;
}

const std::string PictureFolder = "build/shots/views/";

// Runs the test and saves a picture. Returns an error, or an empty string if there is no problem.
std::string RunViewTest(const ViewTest& test, const std::string& battleName) {
    constexpr double cameraDelay = 1.2;  // seconds until the camera has followed the hero
    Player& player = *GetPlayer();
    const ScopedHold immunity = player.MakeInvulnerable();
    DisableLevelUps(player);
    Renderer::SetOffscreenSize(test.Window.Width, test.Window.Height);
    player.Owner().SetWorldPosition(test.Hero.Position);
    Script::SimulateGame(cameraDelay);
    const std::string problem = test.Check();
    if (!Script::SkipsScreenshots)
        App::DrawFrame(PictureFolder + battleName + "-" + test.Window.Name() + "-" + test.Hero.Name + ".png");
    return problem.empty() ? "" : "\n  " + test.Window.Name() + " " + test.Hero.Name + ":" + problem;
}

// Runs each test in a forked process.
// A forked process cannot use a renderer that its parent has opened, so the script must not take screenshots before
// this command.
void CheckAllViews(ScriptWords& words) {
    const std::string battleName = words.ReadNextText();
    if (!GetPlayer()) throw ScriptError{"there is no battle"};
    std::filesystem::create_directories(PictureFolder);
    std::string errors;
    for (const ViewTest& test : CreateViewTests())
        errors += Script::RunInFork([&] { return RunViewTest(test, battleName); });
    if (!errors.empty()) throw ScriptError{errors};
}
const ScriptCommand everyView("every view NAME",
                              "fails if a panel or a crowd covers the hero anywhere on the field, in any window shape; "
                              "tools/view-sheet shows the pictures",
                              CheckAllViews);

bool CanPlayerWalk() {
    const Player* player = GetPlayer();
    const bool isGamePaused = Time::IsPaused() || Time::IsPlayerUnavailable();
    return player && !player->IsDead() && !player->Rooted && !isGamePaused;
}

bool IsLivingOpponent(const Human* fighter) {
    const bool isFighter = dynamic_cast<const Enemy*>(fighter) || dynamic_cast<const Hero*>(fighter);
    return isFighter && fighter != GetPlayer() && fighter->IsActive() && !fighter->IsDead();
}

bool IsFighting() {
    return CanPlayerWalk() &&
           std::ranges::any_of(World::GetScene().FindComponentsInChildren<Human>(), IsLivingOpponent);
}

Rect GetBattleView() {
    constexpr float tolerance = 12;  // in pixels; allows for shadows and rounded corners
    const Object& view = BattleScene::GetCurrent()->view->Owner();
    return Screens::FindVisibleUiBox(view)->GetScreenBounds().Inset(tolerance);
}

bool CoversView(const VisibleBox& panel, const Rect& view) {
    const Rect visibleBounds = panel.GetScreenBounds().Intersection(panel.ClipArea);
    return !visibleBounds.Intersection(view).IsEmpty();
}

// Whether the panel is below the battle view and blocks touches that should control the joystick.
bool BlocksJoystick(const VisibleBox& panel, const Rect& view) {
    const Object& owner = panel.SourceBox->Owner();
    const bool isBelowView = panel.GetScreenBounds().Center().Y > view.MaxY();
    const bool isTouchable = Screens::FindTouchableInParents(&owner);
    return isBelowView && Screens::BlocksTouches(*panel.SourceBox) && !isTouchable;
}

// The joystick and the markers of enemies may cover the battle view.
bool MayCoverBattle(const VisibleBox& panel) {
    return PanelCover::IsEnemyDistanceMarker(panel) || panel.SourceBox->Owner().FindComponentInParents<Joystick>();
}

// Returns the names of the panels that cover the battle view or the touch area of the joystick.
std::set<std::string> FindObstructivePanels() {
    const Rect battleView = GetBattleView();
    std::set<std::string> obstructivePanels;
    for (const VisibleBox& panel : PanelCover::GetOpaquePanels()) {
        const bool isInTheWay = CoversView(panel, battleView) || BlocksJoystick(panel, battleView);
        const Object& panelObject = panel.SourceBox->Owner();
        if (isInTheWay && !MayCoverBattle(panel)) obstructivePanels.insert(Script::GetObjectPath(panelObject));
    }
    return obstructivePanels;
}

bool CoversAnyPoint(const VisibleBox& panel, const std::vector<Point>& points) {
    return std::ranges::any_of(
        points, [&](Point point) { return panel.GetLocalArea().Contains(panel.ToScreen.ApplyInverse(point)); });
}

// Returns an error for each panel that covers the marker of an enemy outside of the screen.
std::set<std::string> FindPanelsOverEnemyMarkers() {
    std::set<std::string> errors;
    std::vector<Point> markerPositions;  // of all markers behind the current box
    const std::vector<VisibleBox> boxesFromBackToFront = PanelCover::GetOpaquePanels();
    for (const VisibleBox& box : boxesFromBackToFront) {
        const Point boxCenter = box.ToScreen.Origin;
        if (PanelCover::IsEnemyDistanceMarker(box)) markerPositions.push_back(boxCenter);
        else if (CoversAnyPoint(box, markerPositions))
            errors.insert(Script::GetObjectPath(box.SourceBox->Owner()) + " covers a marker");
    }
    return errors;
}

ScriptResult IsAnyMarkerCovered(ScriptWords&) {
    const std::set<std::string> errors = FindPanelsOverEnemyMarkers();
    return {.IsTrue = !errors.empty(), .Actual = fmt::format("{}", fmt::join(errors, ", "))};
}
const ScriptCondition overMarkersCondition("over markers", "a panel covers a marker", IsAnyMarkerCovered);

// Runs the game for the given time, and throws a ScriptError if a panel covers the fight.
void CheckThatNoPanelCoversFight(ScriptWords& words) {
    constexpr double interval = .1;  // seconds
    const double duration = words.ReadNextNumber();
    std::set<std::string> errors;
    for (double remaining = duration; remaining > 0; remaining -= interval) {
        Script::SimulateGame(interval);
        if (!IsFighting()) continue;
        errors.merge(FindObstructivePanels());
        errors.merge(FindPanelsOverEnemyMarkers());
    }
    if (!errors.empty()) throw ScriptError{fmt::format("\n  {}", fmt::join(errors, "\n  "))};
}
const ScriptCommand watchView("watch view SECONDS",
                              "fails if an announcement or panel covers the fight or a marker during this time",
                              CheckThatNoPanelCoversFight);

bool HasRole(const Human& fighter, const std::string& role) {
    const auto* hero = dynamic_cast<const Hero*>(&fighter);
    const auto* enemy = dynamic_cast<const Enemy*>(&fighter);
    if (role == "rival") return hero && !hero->IsPlayer;
    if (role == "titan") return hero && hero->IsTitan;
    if (role == "boss") return enemy && enemy->Entity->Rarity == MonsterRarity::Boss;
    return false;
}

// Returns the first fighter with this role, or nullptr if there is none.
const Human* FindByRole(const std::string& role) {
    if (role == "player") return GetPlayer();
    for (const Human* fighter : World::GetScene().FindComponentsInChildren<Human>())
        if (HasRole(*fighter, role)) return fighter;
    return nullptr;
}

ScriptResult IsVisible(ScriptWords& words) {
    const Human* fighter = FindByRole(words.ReadNextText());
    if (!fighter) throw ScriptError{.Message = "there is no such fighter", .IsTemporary = true};
    const std::string coveringPanel = FindCoveringPanel(*fighter);
    const bool isInView = Camera::GetCurrent()->GetUnobstructedArea().Contains(fighter->Position());
    const bool isVisible = isInView && coveringPanel.empty();
    return {isVisible, isVisible ? "a visible fighter" : "a hidden fighter " + coveringPanel};
}
const ScriptCondition clearCondition("clear player|rival|titan|boss", "the fighter is visible, and no panel covers it",
                                     IsVisible);
}  // namespace
