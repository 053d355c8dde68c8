// Every test finds the world as the program's start does: whatever the one before it left behind is gone.
#include <gtest/gtest.h>

#include "Engine/App/Screen.h"
#include "Engine/Scene/World.h"

namespace {

class CleanUp : public testing::EmptyTestEventListener {
    void OnTestEnd(const testing::TestInfo&) override {
        World::Reset();
        Screen::SetSize(1280, 720);
    }
};

const bool s_joined = [] {
    testing::UnitTest::GetInstance()->listeners().Append(new CleanUp);
    return true;
}();

}  // namespace
