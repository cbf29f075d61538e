#pragma once
#include "engine/base/Fields.h"
#include "engine/script/Copy.h"
#include "engine/script/Script.h"

// Runs `compute` in a forked copy of the game and returns its result. The original game does not change.
template <class F>
auto ComputeInFork(const F& compute) {
    const std::string json = Script::RunInFork([&] { return ToJson(MakeValue(compute())); });
    decltype(compute()) result{};
    std::string error;
    const bool isValid = ReadValue(ParseJson(json, error), result);
    if (!isValid) throw ScriptError{"a copy of the game has returned invalid data: " + error};
    return result;
}
