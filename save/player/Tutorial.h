#pragma once
#include "save/Record.h"

// How far the guided tutorial has come: 1 open a chest, 2 equipment, 3 battle, 4 hero, 5 arena.
class TutorialSave : public BaseDataSave {
public:
    int CurTut = 0;
    int CurStep = 0;
    std::vector<int> Complete;
    FIELDS(CurTut, CurStep, Complete)

    // Nobody is taught what he has already done.
    void Fix() override;
};

namespace Save {
extern TutorialSave Tutorial;
}
