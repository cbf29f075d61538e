#pragma once
#include <gtest/gtest.h>

#include "engine/base/Files.h"
#include "engine/pictures/Photo.h"
#include "engine/pictures/Renderer.h"
#include "engine/view/DrawWorld.h"

// Calls `draw` for a new frame, and returns what a player sees.
inline Bitmap Photograph(auto draw) {
    Renderer::BeginFrame();
    draw();
    const std::string file = testing::TempDir() + "photograph.png";
    EXPECT_TRUE(Renderer::SaveScreenshot(file));
    Renderer::EndFrame();
    return Photo::DecodeImage(ReadFile(file).value(), 1920).value();
}
inline Bitmap PhotographWorld() { return Photograph(DrawWorld); }
