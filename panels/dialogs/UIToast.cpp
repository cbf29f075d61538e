#include "panels/dialogs/UIToast.h"

#include "engine/screen/Box.h"
#include "engine/world/Tween.h"
#include "save/player/Hero.h"

COMPONENT(UIToast)

void UIToast::Show(const std::string& text, float duration) {
    constexpr float secondsToReadALetter = .035f;
    m_TxtContent->SetText(text);
    m_ObjContent->SetActive(false);  // so that it pops in again
    m_ObjContent->SetActive(true);
    Run(handle, HideAfter(std::max(duration, secondsToReadALetter * float(text.size()))), {},
        Segment::Real);  // it also goes while the game stands still
}

void UIToast::Hide(const std::string& text) {
    if (m_TxtContent->GetShownText() == text) m_ObjContent->SetActive(false);
}

Routine UIToast::HideAfter(float delay) {
    constexpr float fading = .2f;
    co_await Seconds(delay - fading);
    Box& box = *m_ObjContent->Get<Box>();
    co_await Animate(*m_ObjContent, {.Seconds = fading, .RealTime = true}, [&box](float t) { box.Alpha = 1 - t; });
    m_ObjContent->SetActive(false);
}

void UIToast::Set(int power) { objPower->Set(power, 0); }

void UIToast::Power(int power, int gain, bool visible) {
    if (gain <= 0) return objPower->Owner().SetActive(false);
    if (!visible) return objPower->Set(power, gain);
    constexpr float secondsToRead = 1;
    objPower->Owner().SetActive(true);
    objPower->Set(power, gain, true, secondsToRead, [this] { objPower->Owner().SetActive(false); });
}

void UIToast::ShowPowerGainSince(uint64_t previousPower) {
    Set(int(previousPower));
    Power(int(Save::Hero.Power), int(Save::Hero.Power) - int(previousPower), true);
}
