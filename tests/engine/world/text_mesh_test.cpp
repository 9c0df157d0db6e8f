#include "engine/world/text_mesh.h"

#include <algorithm>

#include "engine/scene/scenes.h"
#include "tests/application_fixture.h"

namespace engine {
namespace TextMeshTests {

class TextMeshTest : public tests::ApplicationFixture {
 protected:
  // The size of a text's mesh, which is centred on 0 and includes the soft edges of the letters.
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
  const glm::vec2 small = Measure(text);
  text->room = {4, 1.2f};
  EXPECT_EQ(Measure(text), small);

  text->text = "A store with a very long name";
  const glm::vec2 fitted = Measure(text);
  EXPECT_LE(fitted.x, 4.2f);
  EXPECT_LE(fitted.y, 1.35f);
  EXPECT_GT(fitted.y, small.y);
  text->room = glm::vec2(0);
  EXPECT_GT(Measure(text).x, 5);
}

}  // namespace TextMeshTests
}  // namespace engine
