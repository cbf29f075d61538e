#include "battle/fight/ResultFanfare.h"

#include "engine/sound/Sound.h"

namespace {
void ReplaceMusic() {
    constexpr float fanfareDuration = 3.5f;  // seconds
    Sound::PlayMusic("Menu", fanfareDuration);
}
}  // namespace

void PlayVictoryFanfare() {
    Sound::Play("Win game");
    ReplaceMusic();
}

void PlayDefeatFanfare() {
    Sound::Play("Lose");
    ReplaceMusic();
}
