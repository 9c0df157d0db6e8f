/*
 * Pins down the edge cases of rectangles, boxes, rays and colours, and the JSON form of the
 * shapes. Edges are treated differently by shape: a rectangle leaves out its right edge, whereas a
 * box includes its faces. Each test builds its own values, so the tests don't depend on their
 * order.
 */
#include "engine/maths/geometry.h"

#include <gtest/gtest.h>

#include "engine/base/errors.h"
#include "engine/maths/colour.h"
#include "engine/type/type_builder.h"

namespace engine {
namespace GeometryTests {

TEST(GeometryTest, TouchingRectanglesDoNotOverlap) {
  const Rectangle rectangle{0, 0, 10, 10};
  // The other rectangle starts at x = 10, where this one ends. From (9, 9), the two share a square
  // of 1 by 1.
  EXPECT_FALSE(rectangle.Overlaps({10, 0, 5, 5}));
  EXPECT_TRUE(rectangle.Overlaps({9, 9, 5, 5}));
  EXPECT_TRUE(rectangle.Overlaps({2, 2, 1, 1}));
}

TEST(GeometryTest, OnlyTheLowerAndLeftEdgesBelongToARectangle) {
  const Rectangle rectangle{0, 0, 10, 10};
  EXPECT_TRUE(rectangle.Contains({0, 0}));
  EXPECT_FALSE(rectangle.Contains({10, 5}));
}

TEST(GeometryTest, BoundsIncludeTheirFaces) {
  // From -1 to 1 on each axis.
  const Bounds bounds{{0, 0, 0}, {1, 1, 1}};
  EXPECT_TRUE(bounds.Contains({1, -1, 0}));
  // The other box reaches from 2 - 1 = 1 to 3, so only the face at x = 1 is shared. With its
  // centre at 2.5 it starts at 1.5, which leaves a gap.
  EXPECT_TRUE(bounds.Overlaps({{2, 0, 0}, {1, 1, 1}}));
  EXPECT_FALSE(bounds.Overlaps({{2.5f, 0, 0}, {1, 1, 1}}));
}

TEST(GeometryTest, BoundsGrowToEncloseAPoint) {
  Bounds bounds = Bounds::FromCorners({-1, -1, -1}, {1, 1, 1});
  bounds.Enclose(glm::vec3(5, 0, 0));
  EXPECT_EQ(bounds, Bounds::FromCorners({-1, -1, -1}, {5, 1, 1}));
}

TEST(GeometryTest, RaysHitOnlyBoundsInFrontOfThem) {
  const Bounds bounds{{0, 0, 0}, {1, 1, 1}};
  const glm::vec3 right(1, 0, 0);
  // The left face is at x = -1.
  EXPECT_EQ(bounds.RayDistance({{-5, 0, 0}, right}), 4);
  EXPECT_EQ(bounds.RayDistance({{-5, 1, 0}, right}), 4) << "A ray along a face hits, too.";
  EXPECT_EQ(bounds.RayDistance({{0, 0.5f, 0}, right}), 0) << "This ray starts inside.";
  // The box is behind this ray, and the next ray passes above its top at y = 1.
  EXPECT_EQ(bounds.RayDistance({{-5, 0, 0}, -right}), std::nullopt);
  EXPECT_EQ(bounds.RayDistance({{-5, 2, 0}, right}), std::nullopt);
}

TEST(ColourTest, BytesAreRoundedAndClamped) {
  // 0.5 * 255 = 127.5 is rounded up to 128.
  EXPECT_EQ(ToBytes({-1, 0.5f, 2, 1}), (ByteColour{0, 128, 255, 255}));
  for (int byte = 0; byte < 256; ++byte) {
    const ByteColour colour{static_cast<std::uint8_t>(byte), 0, 0, 0};
    EXPECT_EQ(ToBytes(FromBytes(colour)), colour);
  }
}

TEST(ColourTest, ConvertsToHueSaturationValueAndBack) {
  // Each channel is the greatest in some case, and two are equally great in another. Grey and
  // black have no difference between their channels, so a careless conversion would divide by 0.
  const Colour cases[] = {{1, 0, 0},          {0.2f, 0.9f, 0.1f}, {0.1f, 0.3f, 0.8f},
                          {0.8f, 0.1f, 0.3f}, {0.5f, 0.5f, 0},    {0.4f, 0.4f, 0.4f},
                          {0, 0, 0}};
  for (const Colour& colour : cases) {
    const Colour back = FromHueSaturationValue(ToHueSaturationValue(colour));
    EXPECT_NEAR(back.red, colour.red, 1e-6f);
    EXPECT_NEAR(back.green, colour.green, 1e-6f);
    EXPECT_NEAR(back.blue, colour.blue, 1e-6f);
  }
}

TEST(ColourTest, HueIsThePositionOnTheColourCircle) {
  const Colour blue{0, 0, 1};
  EXPECT_FLOAT_EQ(ToHueSaturationValue(blue).hue, 2.0f / 3);
  const Colour red{1, 0, 0};
  EXPECT_EQ(FromHueSaturationValue({1, 1, 1}), red) << "Red is at both 0 and 1.";
}

TEST(GeometryTest, ShapesAreStoredAsLists) {
  JsonContext context;
  const Rectangle rectangle{1, 2, 3, 4};
  EXPECT_EQ(FormatJson(WriteValue(rectangle, context)), "[1.0,2.0,3.0,4.0]");
  EXPECT_EQ(ReadValue<Rectangle>(ParseJson("[1, 2, 3, 4]"), context), rectangle);
  const Bounds bounds{{1, 2, 3}, {4, 5, 6}};
  EXPECT_EQ(ReadValue<Bounds>(WriteValue(bounds, context), context), bounds);
  EXPECT_THROW(ReadValue<Bounds>(ParseJson("[1, 2]"), context), FormatError);
}

}  // namespace GeometryTests
}  // namespace engine
