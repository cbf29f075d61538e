#include "engine/device/Task.h"

#include <gtest/gtest.h>

namespace {
// What a test has left to other threads ends before the program does, or that would crash.
class Workers : public testing::Environment {
    void TearDown() override { Tasks::WaitForWorkers(); }
};
testing::Environment* const workers = testing::AddGlobalTestEnvironment(new Workers);
}  // namespace
