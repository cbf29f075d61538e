#pragma once
#include <string>

#include "engine/base/DateTime.h"
#include "engine/base/Geometry.h"

// Numbers, times and prices as players read them.
namespace MathExtension {

// "2.5", "12.3", "999", "1.2k", "3.4M", and on through "B", "T" and "aa" to "dz".
std::string Show(double value);
// "1d 3h 4m " from a day on, "2h 5m 7s" or "0m 45s" below it; "0m 0s" once it is over.
std::string Show(TimeSpan time);
// "01d 03h 04m"; nothing in the last minute.
std::string ShowWithoutSeconds(TimeSpan time);

}  // namespace MathExtension

namespace MathHelper {

// "1,234" for a whole price, "1,234.50" for any other.
std::string PriceShow(double price);
// "01:02:05".
std::string TimeShowHourAndMinute(int seconds);
// "02:05".
std::string ShowMinutesAndSeconds(int seconds);

}  // namespace MathHelper

namespace TextMeshUtility {

// The text between tags that colour it.
std::string ChangeColor(const std::string& text, const std::string& hex);
std::string ChangeColor(const std::string& text, Color color);

}  // namespace TextMeshUtility
