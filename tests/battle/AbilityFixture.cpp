#include "tests/battle/AbilityFixture.h"

COMPONENT(LearningHero, Hero);
COMPONENT(RecordingTarget);
COMPONENT(TestCycle);
