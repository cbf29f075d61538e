/*
 * Builds a small battle scene before each test and replaces it afterwards, leaving the test two
 * ready pointers into that scene.
 */
#pragma once
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Bot.h"
#include "battle/fighters/Player.h"
#include "content/Content.h"
#include "engine/view/Camera.h"
#include "engine/world/World.h"
#include "tests/support/Templates.h"

// A test fixture with the player and one bot on an endless field.
class ArenaFixture : public testing::Test {
protected:
    // Templates must be loaded before Find() is dereferenced below. A failed expectation here is
    // reported but doesn't stop the setup.
    ArenaFixture() {
        EXPECT_TRUE(LoadContent("assets/tables").empty());
        LoadBattleTemplates();
        LoadScreens();
        LoadTemplates("assets/scenes");
        World::ReplaceScene("court");
        World::GetScene().AddChild("camera").AddComponent<Camera>();
        World::GetScene().AddChild("rules").AddComponent<BattleRules>();
        player = Template::Find("Arena/Player")->Instantiate(World::GetScene()).GetComponent<Player>();
        rival = Template::Find("Arena/Bot")->Instantiate(World::GetScene()).GetComponent<Bot>();
        // Assigned before Set() is called on the bot.
        rival->PvpInfo.Hp = 100;
        player->Set();
        rival->Set();
    }
    // The fighters belong to the scene, so nothing is deleted here.
    ~ArenaFixture() { World::ReplaceScene("empty"); }

    Player* player = nullptr;
    Bot* rival = nullptr;
};
