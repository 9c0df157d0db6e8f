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

class TextureTest : public tests::ApplicationFixture {};

TEST_F(TextureTest, DecodesPixelsOnDemand) {
  const std::vector<ByteColour> pixels = {{255, 0, 0, 255}, {0, 0, 255, 255}};
  const std::string file(AsText(EncodePng({2, 1, {255, 0, 0, 0, 0, 255}})));
  WriteData("resources/ball.png", file);
  const Ref<Texture> texture = GetService<ResourceLibrary>().Load<Texture>("ball");
  EXPECT_EQ(texture->GetWidth(), 2);
  EXPECT_EQ(texture->GetHeight(), 1);
  const auto copy = Instantiate(texture).As<Texture>();

  texture->PreparePixels();
  const std::vector<ByteColour>& held = texture->GetPixels();
  EXPECT_EQ(held, pixels);
  texture->ReleasePixels();
  EXPECT_EQ(held.capacity(), 0u);
  EXPECT_EQ(texture->GetPixels(), pixels);

  // Changed pixels are in no file, so they must be kept.
  const ByteColour green{0, 255, 0, 255};
  copy->SetArea(1, 0, 1, 1, {&green, 1});
  copy->ReleasePixels();
  EXPECT_EQ(copy->GetPixels(), std::vector({pixels[0], green}));
  Destroy(copy);
}

TEST_F(TextureTest, DamagedFilesAreTransparentAndReportedOnce) {
  std::string file(AsText(EncodePng({2, 1, {255, 0, 0, 0, 0, 255}})));
  file.resize(file.size() - 30);
  WriteData("resources/icons/torn.png", file);
  WriteData("resources/wrong.png", "no picture");
  ResourceLibrary& library = GetService<ResourceLibrary>();
  EXPECT_THROW(library.Load<Texture>("wrong"), FormatError);
  const Ref<Texture> texture = library.Load<Texture>("icons/torn");
  for (int time = 0; time < 2; ++time) {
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
