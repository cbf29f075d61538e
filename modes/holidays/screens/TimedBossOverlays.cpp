// Displays for bosses that leave after some time: an announcement, a clock, and messages before and after they leave.
#include "battle/enemies/Enemy.h"
#include "engine/device/Language.h"
#include "engine/screen/Motion.h"
#include "engine/sound/Sound.h"
#include "framework/Events.h"
#include "framework/TimingTag.h"
#include "modes/holidays/screens/TimedBoss.h"

namespace {
class BossOverlay : public Component {
public:
    HolidayBoss Boss = HolidayBoss::GrimReaper;
    Object* content = nullptr;
    FIELDS(Boss, content)

protected:
    TimedBoss Timed() const { return TimedBoss::Get(Boss); }
    bool IsHe(const Enemy& enemy) const { return enemy.Entity->Id == Timed().Id; }
};

// Shows how long the boss will stay, together with the boss warning.
class UIBossAppear : public BossOverlay {
public:
    Text* tmpAppear = nullptr;
    FIELDS_AFTER(BossOverlay, tmpAppear)

    void OnWake() override {
        Listen(On::ShowAlert, &UIBossAppear::OnShowAlert);
        Listen(On::HideAlert, &UIBossAppear::OnHideAlert);
    }

private:
    void OnShowAlert(Enemy& enemy) {
        if (!IsHe(enemy)) return;
        tmpAppear->SetText(Tr(Timed().TermPrefix + "Appear", Timed().Lifetime));
        content->SetActive(true);
    }
    void OnHideAlert() { content->SetActive(false); }
};
COMPONENT_AS(UIGrimReaperAppear, UIBossAppear, {"Boss", "GrimReaper"})
COMPONENT_AS(UISantaAppear, UIBossAppear, {"Boss", "Santa"})

// Counts down the boss's remaining time after the warning and posts each second. Pauses with the battle.
class UIBossCooldown : public BossOverlay {
public:
    Text* tmpTime = nullptr;
    Text* tmpEscapeTime = nullptr;  // large numbers for the final seconds
    FIELDS_AFTER(BossOverlay, tmpTime, tmpEscapeTime)

    void OnWake() override {
        Listen(On::HideAlert, &UIBossCooldown::OnHideAlert);
        Listen(On::OpenTeleport, &UIBossCooldown::OnOpenTeleport);
    }

private:
    static constexpr int FinalSeconds = 10;
    static constexpr Color Late{1, .45f, .4f, 1};

    void OnHideAlert(Enemy& enemy) {
        if (!IsHe(enemy)) return;
        Run(counting, CountDown(), TimingTag::Update);
    }
    void OnOpenTeleport() {
        counting.Kill();
        content->SetActive(false);
    }

    Routine CountDown() {
        content->SetActive(true);
        for (int left = Timed().Lifetime; left > 0; left--) {
            Show(left);
            co_await Seconds(1);
            Timed().Clock.Post(left - 1);
        }
        content->SetActive(false);
    }

    void Show(int left) {
        tmpTime->SetText(std::to_string(left));
        tmpTime->Tint = Timed().HasRedClock && left < Timed().EscapeAt ? Late : Color();
        tmpEscapeTime->Owner().SetActive(left <= FinalSeconds);
        if (left > FinalSeconds) return;
        tmpEscapeTime->SetText(std::to_string(left));
        Pulse(tmpEscapeTime->Owner());
        Sound::Play("tick");
    }

    RoutineHandle counting;
};
COMPONENT_AS(UIGrimReaperCooldown, UIBossCooldown, {"Boss", "GrimReaper"})
COMPONENT_AS(UISantaCooldown, UIBossCooldown, {"Boss", "Santa"})

class UIBossAlert : public BossOverlay {
public:
    Text* tmpAlert = nullptr;
    float Lasts = 3;  // seconds
    FIELDS_AFTER(BossOverlay, tmpAlert, Lasts)

    void OnWake() override { Listen(Timed().Clock, &UIBossAlert::OnClock); }

private:
    void OnClock(int left) {
        if (left > 0 && left != Timed().EscapeAt) return;
        Run(saying, Say(Timed().TermPrefix + (left > 0 ? "Escape" : "Disappeared")));
    }

    Routine Say(std::string term) {
        tmpAlert->SetTerm(term);
        content->SetActive(true);
        co_await Seconds(Lasts);
        content->SetActive(false);
    }

    RoutineHandle saying;
};
COMPONENT_AS(UIGrimReaperAlert, UIBossAlert, {"Boss", "GrimReaper"})
COMPONENT_AS(UISantaAlert, UIBossAlert, {"Boss", "Santa"})
}  // namespace
