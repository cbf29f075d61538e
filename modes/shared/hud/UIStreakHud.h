#pragma once
#include "engine/screen/Text.h"

// Cheers the player for each hero whom he beats without falling himself: it hears On::Streak.
class UIStreakHud : public Component {
public:
    Object* content = nullptr;
    Text *txtCount = nullptr, *txtCheer = nullptr;
    FIELDS(content, txtCount, txtCheer)

protected:
    void OnWake() override;

private:
    void OnStreak(int kills);
    Routine Cheer();

    RoutineHandle handle;
};
