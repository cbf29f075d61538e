#include "framework/Texts.h"

#include <cmath>

#include "engine/base/Format.h"
#include "engine/device/Language.h"

namespace {
// Returns the suffix for a number that was divided by 1000 `thousands` times, such as "M" for 2.
std::string GetSuffix(int thousands) {
    constexpr std::string_view oneLetter = " kMBT";
    if (thousands < int(oneLetter.size())) return std::string(1, oneLetter[thousands]);
    int i = thousands - int(oneLetter.size());
    return {char('a' + i / 26), char('a' + i % 26)};
}
}  // namespace

namespace MathExtension {

std::string Show(double value) {
    if (!std::isfinite(value)) return "0";
    if (value < 10) return FormatNumber(value, "0.##");
    if (value < 100) return FormatNumber(value, "0.#");
    if (value < 1000) return std::to_string(int(value));

    int thousands = 0;
    do {
        value = std::floor(value / 100) / 10;  // rounds down, so that players never see a larger amount than they have
        thousands++;
    } while (value >= 1000);
    std::string suffix = GetSuffix(thousands);
    const int maxWithDecimal = suffix.size() == 1 ? 100 : 10;
    const std::string number = value <= maxWithDecimal ? FormatNumber(value, "0.0") : std::to_string(int(value));
    return number + suffix;
}

std::string Show(TimeSpan time) {
    time = std::max(time, TimeSpan());
    std::string text;
    if (time.Days() >= 1) text += Tr("{0}d", time.Days()) + " ";
    if (time.Hours() > 0 || time.Days() >= 1) text += Tr("{0}h", time.Hours()) + " ";
    text += Tr("{0}m", time.Minutes()) + " ";
    if (time.Days() == 0) text += Tr("{0}s", time.Seconds());
    return text;
}

std::string ShowWithoutSeconds(TimeSpan time) {
    if (time < TimeSpan::FromMinutes(1)) return "";
    return Tr("{0:D2}d {1:D2}h {2:D2}m", time.Days(), time.Hours(), time.Minutes());
}

}  // namespace MathExtension

namespace MathHelper {

std::string PriceShow(double price) { return FormatNumber(price, price == std::trunc(price) ? "n0" : "n"); }

std::string TimeShowHourAndMinute(int seconds) {
    return Format("{0:00}:{1:00}:{2:00}", seconds / 3600, seconds % 3600 / 60, seconds % 60);
}

std::string ShowMinutesAndSeconds(int seconds) { return Format("{0:00}:{1:00}", seconds / 60, seconds % 60); }

}  // namespace MathHelper

namespace TextMeshUtility {

std::string ChangeColor(const std::string& text, const std::string& hex) {
    return "<color=" + hex + ">" + text + "</color>";
}

std::string ChangeColor(const std::string& text, Color color) { return ChangeColor(text, ToText(color)); }

}  // namespace TextMeshUtility
