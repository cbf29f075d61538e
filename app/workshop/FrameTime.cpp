#include "app/workshop/FrameTime.h"

#include <algorithm>
#include <chrono>
#include <vector>

#include "engine/App.h"
#include "engine/pictures/Renderer.h"

double MeasureFrameTime() {
    Renderer::SetOffscreenSize(540, 960);
    auto begin = std::chrono::steady_clock::now();
    App::DrawFrame();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - begin).count();
}

double MeasureMedianFrameTime() {
    constexpr size_t frameCount = 21;
    std::vector<double> frameTimes(frameCount);
    std::ranges::generate(frameTimes, MeasureFrameTime);
    std::ranges::sort(frameTimes);
    return frameTimes[frameCount / 2];
}
