#include <gtest/gtest.h>

#include "engine/math/Random.h"

namespace {

// Every run of a test draws the same random numbers.
class FixedSeeds : public testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo& /*test*/) override { Engine::Random::UseFixedSeeds(1); }
};

}  // namespace

int main(int argc, char** argv) {
  testing::InitGoogleTest(&argc, argv);
  testing::UnitTest::GetInstance()->listeners().Append(new FixedSeeds);  // GoogleTest deletes it
  return RUN_ALL_TESTS();
}
