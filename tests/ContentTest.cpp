#include <gtest/gtest.h>

#include "content/Check.h"
#include "content/Content.h"

TEST(Content, TheGamesTablesHoldNoFault) {
    for (auto& fault : ContentCheck("assets/tables").Found) ADD_FAILURE() << fault.ToText();
}
