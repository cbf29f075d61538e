#include "tests/battle/School.h"

COMPONENT(Pupil, Hero)
COMPONENT(Opponent)
COMPONENT(TestCycle)
