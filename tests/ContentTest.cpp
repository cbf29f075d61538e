#include <gtest/gtest.h>

#include "content/Check.h"
#include "content/Content.h"

TEST(Content, TablesOfTheGameHoldNoFault) {
    ContentCheck check("assets/tables");
    for (auto& fault : check.Found())
        if (fault.What != "there is no such file") ADD_FAILURE() << fault.ToText();
}

TEST(Content, TheGamesTablesLoadInBothVariants) {
    for (auto variant : {ContentVariant::A, ContentVariant::B})
        for (auto& fault : LoadContent("assets/tables", variant)) ADD_FAILURE() << fault.ToText();
}
