#include "template/panels/web_view.h"

#include "engine/scene/scenes.h"
#include "template/panels/web_view_plugin.h"
#include "tests/application_fixture.h"

namespace Template {
namespace WebViewTests {

class WebViewTest : public tests::ApplicationFixture {};

TEST_F(WebViewTest, ReportsWhenAPageOpensAndCloses) {
  StartEmptyScene();
  const engine::Ref<WebView> page = WebView::OpenWebView("https://stadium.example", "Help", "Back");
  std::string log;
  const auto append = [&log](const char* what) {
    return [&log, what](const std::string& parameter) { log += what + parameter + " "; };
  };
  page->HasOpened().Add(append("open "));
  page->MailToHasOpened().Add(append("mail "));
  page->HasClosed().Add(append("close "));
  RunFrames(1);
  const WebViewPlugin& plugin = engine::GetService<WebViewPlugin>();
  ASSERT_EQ(plugin.GetWindows().size(), 1u);
  EXPECT_EQ(plugin.GetWindows().front().screen->GetContent().closeText, "Back");
  engine::GetService<engine::Scenes>().SendMessage("WebView", "OnMailTo", "mailto:x");
  page->Close();
  RunFrames(2);
  EXPECT_EQ(log, "open https://stadium.example mail mailto:x close https://stadium.example ");
  EXPECT_FALSE(page);
  EXPECT_TRUE(plugin.GetWindows().empty());
}

}  // namespace WebViewTests
}  // namespace Template
