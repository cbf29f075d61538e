#pragma once

// Texts of both shops of an event. Their keys still contain the names of the first screens that used them.
namespace ShopTexts {
inline constexpr const char* SoldOut = "You have run out of purchases";
inline constexpr const char* EventIsOver = "End_Event";
}  // namespace ShopTexts
