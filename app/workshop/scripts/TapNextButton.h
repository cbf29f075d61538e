#pragma once

// Chooses an offered card, or presses the button with which a player would most likely continue. Does nothing if there
// is no such button.
void TapNextButton();
