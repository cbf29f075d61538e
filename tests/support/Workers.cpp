#include "engine/device/Task.h"

#include <gtest/gtest.h>

namespace {
// Waits for background tasks before the test program ends. Otherwise, the program would crash.
class Workers : public testing::Environment {
    void TearDown() override { Tasks::WaitForWorkerThreads(); }
};
testing::Environment* const workers = testing::AddGlobalTestEnvironment(new Workers);
}  // namespace
