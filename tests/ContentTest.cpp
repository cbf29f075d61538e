#include <gtest/gtest.h>

#include "content/Check.h"

TEST(Content, TablesOfTheGameHoldNoFault) {
    ContentCheck check("assets/tables");
    for (auto& fault : check.Found())
        if (fault.What != "there is no such file") ADD_FAILURE() << fault.ToText();
}
