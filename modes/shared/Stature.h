#pragma once

// Where heroes fight each other, all fighters are drawn in this order, over whatever they shoot.
inline constexpr int OrderOfFighters = 3;
