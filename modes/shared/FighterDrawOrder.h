#pragma once

// Where heroes fight each other, all fighters are drawn over whatever they shoot, and the player over all who are about
// as big as he is, or he would not find himself. Whom he has outgrown he would hide: those are drawn over him. This is
// the order of a rival or monster of that size.
int GetFighterDrawOrder(float size);
