/*
 * Adds a component that plays by itself, and the script command that switches it. Update steers by
 * weighing the enemies nearby against one goal, while the routine Tapping presses buttons at its
 * own pace. Both stop their work while the component is disabled and resume when it is enabled
 * again.
 */
#include "battle/BonusStage.h"
#include "battle/Factory.h"
#include "battle/Pickup.h"
#include "battle/Player.h"
#include "engine/World.h"
#include "engine/script/Script.h"

namespace {
// Plays like somebody fair: keeps away from what bites, collects what lies around, takes cards and prizes, says yes.
class Autopilot : public Component {
public:
    // To be called once per component, since each call starts another endless tapping loop.
    void Start() { Run(Tapping(), {}, Segment::Real); }

protected:
    void Update() override {
        if (Player* player = Player::S()) Script::Steer(Way(*player));
    }
    // Clears the direction that Update set last, because no further Update will replace it.
    void OnDisable() override { Script::Steer({}); }

private:
    Routine Tapping() {
        // What a player presses on each panel, the most wanted first.
        static const char* buttons[] = {"btnTap2Play",     "objBtnGet#1", "objBtnChoose#1", "objBtnContinue",
                                        "objTap2Continue", "btnWatch",    "spinButton",     "tapToContinueBtn",
                                        "tap2ContinueBtn", "btnNoThank",  "buttonYes",      "btnStart"};
        for (;;) {
            co_await Seconds(.4);
            // Keeps waiting instead of returning, so that tapping goes on after the pilot is
            // switched on again.
            if (!IsEnabled()) continue;
            // At most one press per round: the first button that accepts it ends the search, so
            // the order of the list decides.
            for (const char* button : buttons)
                if (Script::Press(button)) break;
        }
    }

    // Adds up a push away from each enemy within 4 units and a pull towards the goal, then keeps
    // only the direction of the sum.
    static Vec Way(const Player& player) {
        Point here = player.Position();
        Vec way;
        float danger = 0;
        for (Enemy* enemy : Factory::S()->Living()) {
            Vec away = here - enemy->Position();
            // The lower limit avoids a division by zero when an enemy stands on the player.
            float distance = std::max(.3f, away.Length());
            if (distance > 4) continue;
            // The vector already has the length of the distance, so dividing by its cube leaves a
            // push of 3 / distance²: 0.75 at distance 2, but 3 at distance 1.
            way += away * (3 / (distance * distance * distance));
            danger = std::max(danger, 1 / distance);
        }
        // Danger above 0.5 means an enemy closer than 2 units. The pull then drops from 1.2 to
        // 0.4, so that fleeing wins over collecting.
        if (Object* goal = Goal(here)) way += Direction(goal->WorldPosition() - here) * (danger > .5f ? .4f : 1.2f);
        return Direction(way) * 1.f;
    }

    // The portal, a boss left behind, or the nearest thing on the ground.
    static Object* Goal(Point here) {
        if (auto* portal = World::Find<TelePort>(); portal && portal->IsLive()) return &portal->Owner();
        // A boss within 5 units is no goal, so the pilot turns to the pickups instead of walking
        // into it.
        for (Enemy* enemy : Factory::S()->Living())
            if (enemy->Entity->Rarity == MonsterRarity::Boss && Distance(enemy->Position(), here) > 5)
                return &enemy->Owner();
        Object* nearest = nullptr;
        for (Pickup* p : Pickups::S()->Lying())
            if (!nearest || SqrDistance(p->Owner().WorldPosition(), here) < SqrDistance(nearest->WorldPosition(), here))
                nearest = &p->Owner();
        // Null if nothing lies around; Way then only flees.
        return nearest;
    }
};
COMPONENT(Autopilot)

const ScriptCommand autopilot("autopilot on|off", "steers, takes cards and prizes, goes on and says yes",
                              [](ScriptWords& words) {
                                  bool on = words.Text() == "on";
                                  auto* pilot = World::Find<Autopilot>();
                                  // Start runs only when the pilot is created. Later commands just
                                  // enable or disable it, and "off" without a pilot does nothing.
                                  if (!pilot && on) World::Kept().AddChild("Autopilot").Add<Autopilot>().Start();
                                  else if (pilot) pilot->SetEnabled(on);
                              });
}  // namespace
