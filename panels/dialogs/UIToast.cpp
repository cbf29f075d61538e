#include "panels/dialogs/UIToast.h"

#include "engine/pictures/Glyphs.h"
#include "engine/screen/Box.h"
#include "engine/sound/Sound.h"
#include "engine/world/Tween.h"
#include "save/player/Hero.h"

COMPONENT(UIToast);

namespace {
// Returns for how many seconds an explanation stays visible, or 0 for a short message.
float GetReadingTime(const std::string& text) {
    constexpr size_t maxLettersOfShortMessage = 45;
    constexpr float timePerLetter = .035f;  // seconds
    const size_t letterCount = Glyphs::SplitIntoGlyphs(text).size();
    return letterCount > maxLettersOfShortMessage ? timePerLetter * float(letterCount) : 0;
}
}  // namespace

void UIToast::Show(const std::string& text, float minDuration) {
    m_TxtContent->SetText(text);
    m_ObjContent->SetActive(false);  // restarts the opening animation
    m_ObjContent->SetActive(true);
    // Uses real time, so that the toast also disappears while the game is paused.
    Run(hiding, HideAfter(std::max(minDuration, GetReadingTime(text))), Segment::Real);
}

void UIToast::ShowRefusal(const std::string& text, float minDuration) {
    Sound::Play("deny");
    Show(text, minDuration);
}

void UIToast::HideIfShowing(const std::string& text) {
    if (m_TxtContent->GetShownText() == text) m_ObjContent->SetActive(false);
}

Routine UIToast::HideAfter(float delay) {
    constexpr float fadeDuration = .2f;
    co_await Seconds(delay - fadeDuration);
    Box& box = *m_ObjContent->GetComponent<Box>();
    co_await Animate(*m_ObjContent, {.Seconds = fadeDuration, .RealTime = true},
                     [&box](float progress) { box.Alpha = 1 - progress; });
    m_ObjContent->SetActive(false);
}

void UIToast::Set(int previousPower) { objPower->Set(previousPower, 0); }

void UIToast::Power(int newPower, int powerGain, bool isAnimated) {
    const bool hasPowerGrown = powerGain > 0;
    if (!hasPowerGrown) objPower->Owner().SetActive(false);
    else if (isAnimated) AnimatePowerGain(newPower, powerGain);
    else objPower->Set(newPower, powerGain);
}

void UIToast::AnimatePowerGain(int newPower, int powerGain) {
    constexpr float finalPause = 1;  // seconds
    auto hidePower = [this] { objPower->Owner().SetActive(false); };
    objPower->Owner().SetActive(true);
    objPower->Set(newPower, powerGain, /*isAnimated=*/true, finalPause, hidePower);
}

void UIToast::ShowPowerGain(uint64_t previousPower) {
    const int currentPower = int(Save::Hero.Power);
    const int powerGain = currentPower - int(previousPower);
    Set(int(previousPower));
    Power(currentPower, powerGain, /*isAnimated=*/true);
}
