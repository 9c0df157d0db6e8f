#include "engine/world/text_mesh.h"

#include <algorithm>

#include "engine/scene/scenes.h"
#include "tests/application_fixture.h"

namespace engine {
namespace TextMeshTests {

class TextMeshTest : public tests::ApplicationFixture {
 protected:
  // Returns the size of a text's mesh, which is centred on 0 and includes the letters' soft edges.
  glm::vec2 Measure(const Ref<TextRenderer>& text) {
    mesh_.Update(*text);
    glm::vec2 half(0);
    for (const UiVertex& vertex : mesh_.GetMesh().vertices) {
      half = glm::max(half, glm::abs(glm::vec2(vertex.position)));
    }
    return half * 2.0f;
  }

  TextMesh mesh_;
};

TEST_F(TextMeshTest, LongTextFitsIntoItsRoom) {
  StartEmptyScene();
  const auto text = GetService<Scenes>().CreateObject("Sign")->AddComponent<TextRenderer>();
  text->text = "Store";
  text->fontSize = 0.5f;
  const glm::vec2 shortSize = Measure(text);
  constexpr float maxWidth = 4;
  constexpr float maxHeight = 1.2f;
  text->room = {maxWidth, maxHeight};
  EXPECT_EQ(Measure(text), shortSize) << "This text already fits.";

  text->text = "Store Store Store Store Store";
  const glm::vec2 longSize = Measure(text);
  // The soft edges may stick out a little.
  EXPECT_LE(longSize.x, maxWidth + 0.2f);
  EXPECT_LE(longSize.y, maxHeight + 0.15f);
  EXPECT_GT(longSize.y, shortSize.y) << "The text must have more than one line.";
  text->room = glm::vec2(0);
  EXPECT_GT(Measure(text).x, maxWidth + 1) << "Without a limit, the text must not be wrapped.";
}

}  // namespace TextMeshTests
}  // namespace engine
