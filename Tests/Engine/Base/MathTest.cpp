/*
 * Checks the arithmetic, random number and colour helpers. Most cases compare with values worked
 * out by hand, chosen at ties, limits and wrap-arounds. Noise and Random have no such values, so
 * they are sampled many times and judged by range, steepness and counts. Random draws from one
 * generator behind static calls, which is why its test seeds it first, while each SeededRandom
 * carries its own state.
 */
#include "Engine/Base/Math.h"

#include <gtest/gtest.h>

#include <limits>

#include "Engine/Base/Colors.h"
#include "Engine/Base/Random.h"

TEST(Math, CountsRoundHalfToEvenInSinglePrecision) {
    // Ties go to the even neighbour: 1.5 and 2.5 both give 2. In single precision 0.35f * 10 is
    // exactly 3.5 and gives 4; in double it would be 3.4999999 and give 3. Values beyond int stop
    // at its limits.
    const struct {
        float value;
        int rounded;
    } cases[] = {
        {0.5f, 0}, {1.5f, 2}, {2.5f, 2}, {-2.5f, -2}, {0.35f * 10, 4}, {3e9f, 2147483647}, {-3e9f, -2147483647 - 1}};
    for (const auto& c : cases) EXPECT_EQ(Math::RoundToInt(c.value), c.rounded) << c.value;
    // A plain cast of NaN to int is undefined in C++, so ToInt has to catch it.
    EXPECT_EQ(Math::ToInt(std::numeric_limits<float>::quiet_NaN()), 0);
}

TEST(Math, AnglesTakeTheShortWay) {
    EXPECT_FLOAT_EQ(Math::SignedAngle({1, 0}, {0, 1}), 90.0f);
    EXPECT_FLOAT_EQ(Math::DeltaAngle(350, 10), 20.0f);
    // The two angles are a full turn apart, which counts as no difference.
    EXPECT_FLOAT_EQ(Math::DeltaAngle(10, -350), 0.0f);
    // From 10 the short way to 350 is -20 degrees, and half of it ends at 0, not at 180.
    EXPECT_FLOAT_EQ(Math::LerpAngle(10, 350, 0.5f), 0.0f);
    // The target lies just above the negative x axis, so the short way leads up and the turn stops
    // after 30 degrees.
    EXPECT_NEAR(Math::AngleOf(Math::RotateTowards({1, 0}, {-1, 0.01f}, 30)), 30.0f, 1e-4f);
    EXPECT_NEAR(Math::AngleOf(Math::RotateTowards({1, 0}, {1, -1}, 90)), -45.0f, 1e-4f);
    // -1e-9 + 360 rounds to 360 in single precision, which is outside the range and must not be
    // returned.
    EXPECT_GE(Math::Repeat(-1e-9f, 360.0f), 0.0f);
    EXPECT_LT(Math::Repeat(-1e-9f, 360.0f), 360.0f);
}

TEST(Math, MovesWithoutOvershooting) {
    EXPECT_EQ(Math::MoveTowards(Vector2{0, 0}, Vector2{3, 4}, 2.5f), Vector2(1.5f, 2.0f));
    // With no distance left, dividing by it to get a direction would give NaN.
    EXPECT_EQ(Math::MoveTowards(Vector2{1, 1}, Vector2{1, 1}, 0.0f), Vector2(1, 1));
    EXPECT_EQ(Math::MoveTowards(0.0f, -5.0f, 9.0f), -5.0f);
    // The nearest point is the end (4, 0), not the foot on the endless line, which would be 3
    // away.
    EXPECT_FLOAT_EQ(Math::DistanceToSegment({5, 3}, {0, 0}, {4, 0}), std::sqrt(10.0f));
    EXPECT_FLOAT_EQ(Math::DistanceToSegment({5, 3}, {5, 0}, {5, 0}), 3.0f);
}

TEST(Math, NoiseIsSmoothAndUsesItsRange) {
    float lowest = 1, highest = 0, steepest = 0;
    for (float y = -3.05f; y < 30; y += 0.31f) {
        for (float x = -20; x < 20; x += 0.01f) {
            const float here = Math::Noise(x, y);
            lowest = std::min(lowest, here);
            highest = std::max(highest, here);
            steepest = std::max(steepest, std::fabs(Math::Noise(x + 0.01f, y) - here));
        }
    }
    EXPECT_GE(lowest, 0.0f);
    EXPECT_LE(highest, 1.0f);
    EXPECT_LT(lowest, 0.2f);
    EXPECT_GT(highest, 0.8f);
    // The samples lie 0.01 apart, so this allows a slope of 3 per unit; a jump at a cell border
    // would exceed it.
    EXPECT_LT(steepest, 0.03f);
    EXPECT_NO_FATAL_FAILURE(Math::Noise(1e30f, -1e30f));
}

TEST(Random, KeepsItsBoundsAndReachesThem) {
    // A fixed seed makes the counts below repeatable, so the tolerances cannot fail by chance from
    // run to run.
    Random::Seed(1);
    int below[3] = {}, inclusive[3] = {};
    Vector2 sum;
    int inner = 0;
    constexpr int Draws = 30000;
    for (int i = 0; i < Draws; ++i) {
        // The upper bound is excluded for whole numbers; a 2 here would count past the end of the
        // array.
        ++below[Random::Range(-1, 2) + 1];
        ++inclusive[Random::RangeInclusive(5, 7) - 5];
        const float value = Random::Range(2.0f, 2.5f);
        ASSERT_TRUE(value >= 2.0f && value <= 2.5f);
        const Vector2 point = Random::InsideUnitCircle();
        ASSERT_LE(point.Length(), 1.0001f);
        sum += point;
        // Area grows with the square of the radius. If radii were spread evenly, about 71 % of the
        // points would fall in here, not half.
        inner += point.SqrLength() < 0.5f;  // half of the area
    }
    for (int i = 0; i < 3; ++i) {
        // The count scatters by about 82 around 10000, so 400 is nearly five times that.
        EXPECT_NEAR(below[i], Draws / 3, 400);
        EXPECT_NEAR(inclusive[i], Draws / 3, 400);
    }
    EXPECT_NEAR(inner, Draws / 2, 500);
    EXPECT_LT(sum.Length() / Draws, 0.02f);
    EXPECT_EQ(Random::Range(4, 4), 4);
    EXPECT_EQ(Random::RangeInclusive(-2147483647 - 1, -2147483647 - 1), -2147483647 - 1);
    EXPECT_FALSE(Random::Chance(0.0f));
    EXPECT_TRUE(Random::Chance(1.0f));
}

TEST(Random, SeedsRepeat) {
    SeededRandom a(7), b(7), other(8);
    bool differs = false;
    for (int i = 0; i < 20; ++i) {
        const int value = a.Next(1000);
        EXPECT_EQ(value, b.Next(1000));
        // Two seeds may agree on single draws, so one difference in twenty is enough.
        differs |= value != other.Next(1000);
    }
    EXPECT_TRUE(differs);
    EXPECT_EQ(a.Next(0), 0);
    for (int i = 0; i < 1000; ++i) ASSERT_LT(a.NextFloat(), 1.0f);
}

TEST(Colors, ConvertBothWays) {
    EXPECT_EQ(Colors::FromHsv(0.0f, 1.0f, 1.0f), Color(1, 0, 0));
    // Hue counts in turns: 1.5 wraps to 0.5, which is cyan, here at half brightness.
    EXPECT_EQ(Colors::FromHsv(1.5f, 1.0f, 0.5f), Color(0, 0.5f, 0.5f));
    EXPECT_EQ(Colors::FromHsv(0.3f, 0.0f, 0.25f), Color(0.25f, 0.25f, 0.25f));
    EXPECT_EQ(Colors::ToHex(Colors::FromRgb(0x1D9FFF)), "1D9FFF");
    // Each channel goes 35 % of the way to white: 0x18 is 24, and 24 + 0.35 * 231 is 104.85,
    // rounded to 105 or 0x69.
    EXPECT_EQ(Colors::ToHex(Colors::Brighten(Colors::FromRgb(0x18B56F), 0.35f)), "69CFA1");
    EXPECT_EQ(Colors::ToHex({-1, 2, 0.5f, 0}), "00FF80");
    EXPECT_EQ(Colors::FromHex("#0a0B0c"), Colors::FromRgb(0x0A0B0C));
    // "-12345" has the right length, but a sign is no hex digit, even if a number parser would
    // take it.
    for (const char* text : {"", "#12345", "1234567", "12345g", "-12345"}) {
        EXPECT_EQ(Colors::FromHex(text), std::nullopt) << text;
    }
}
