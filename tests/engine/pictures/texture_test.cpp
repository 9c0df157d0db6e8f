#include "engine/pictures/texture.h"

#include "engine/assets/instantiate.h"
#include "engine/assets/resource_library.h"
#include "engine/base/errors.h"
#include "engine/base/object_heap.h"
#include "engine/pictures/picture_file.h"
#include "engine/text/text.h"
#include "tests/application_fixture.h"

namespace engine {
namespace TextureTests {

constexpr ByteColour red{255, 0, 0, 255};
constexpr ByteColour green{0, 255, 0, 255};
constexpr ByteColour blue{0, 0, 255, 255};

class TextureTest : public tests::ApplicationFixture {
 protected:
  // The contents of a PNG file with a red pixel and a blue one.
  static std::string EncodeRedAndBlue() {
    return std::string(AsText(EncodePng({2, 1, {255, 0, 0, 0, 0, 255}})));
  }
};

TEST_F(TextureTest, DecodesPixelsOnDemand) {
  WriteData("resources/ball.png", EncodeRedAndBlue());
  const Ref<Texture> texture = GetService<ResourceLibrary>().Load<Texture>("ball");
  EXPECT_EQ(texture->GetWidth(), 2);
  EXPECT_EQ(texture->GetHeight(), 1);

  texture->PreparePixels();
  // A reference to the texture's own list, which shows whether ReleasePixels frees it.
  const std::vector<ByteColour>& pixels = texture->GetPixels();
  EXPECT_EQ(pixels, std::vector({red, blue}));
  texture->ReleasePixels();
  EXPECT_EQ(pixels.capacity(), 0u) << "The memory must be freed.";
  EXPECT_EQ(texture->GetPixels(), std::vector({red, blue})) << "The file must be decoded again.";
}

TEST_F(TextureTest, KeepsChangedPixelsBecauseNoFileContainsThem) {
  WriteData("resources/ball.png", EncodeRedAndBlue());
  const Ref<Texture> texture = GetService<ResourceLibrary>().Load<Texture>("ball");
  // Also checks that a copy can decode the file that the original was loaded from.
  const auto copy = Instantiate(texture).As<Texture>();
  copy->SetArea(1, 0, 1, 1, {&green, 1});
  copy->ReleasePixels();
  EXPECT_EQ(copy->GetPixels(), std::vector({red, green}));
  EXPECT_EQ(texture->GetPixels(), std::vector({red, blue})) << "The original must not change.";
}

TEST_F(TextureTest, RefusesFilesThatAreNoPictures) {
  WriteData("resources/wrong.png", "no picture");
  EXPECT_THROW(GetService<ResourceLibrary>().Load<Texture>("wrong"), FormatError);
}

TEST_F(TextureTest, ErrorsNameTheMemberWithAnInvalidPicture) {
  WriteData("resources/wrong.json", R"({ "type": "Texture", "file": "no picture" })");
  try {
    GetService<ResourceLibrary>().Load<Texture>("wrong");
    ADD_FAILURE() << "The texture must be rejected.";
  } catch (const FormatError& error) {
    EXPECT_NE(std::string(error.what()).find("wrong.json: file: "), std::string::npos)
        << error.what();
  }
}

TEST_F(TextureTest, DamagedFilesAreTransparentAndReportedOnce) {
  // Without its end, the file still has a valid header, but not all of its pixels.
  std::string file = EncodeRedAndBlue();
  file.resize(file.size() - 30);
  WriteData("resources/icons/torn.png", file);
  const Ref<Texture> texture = GetService<ResourceLibrary>().Load<Texture>("icons/torn");
  for (int attempt = 0; attempt < 2; ++attempt) {
    texture->PreparePixels();
    EXPECT_EQ(texture->GetPixels(), std::vector(2, ByteColour{0, 0, 0, 0}));
  }
  const std::vector<std::string> reported = TakeExceptions();
  ASSERT_EQ(reported.size(), 1u);
  EXPECT_NE(reported[0].find("resources/icons/torn.png: The PNG picture is damaged"),
            std::string::npos)
      << reported[0];
}

}  // namespace TextureTests
}  // namespace engine
