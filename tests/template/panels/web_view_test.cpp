/*
 * Opens a web view, passes it a mail link and closes it, collecting the reports in a list that
 * shows their order and the URL each one carries. The plugin's windows give a second view of the
 * state: one while the page is open, none after it has closed.
 */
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
  std::vector<std::string> events;
  // The handlers are added after the opening call, so the opened report must not be sent during
  // that call or it would be missed.
  page->HasOpened().Add([&](const std::string& url) { events.push_back("opened " + url); });
  page->MailToHasOpened().Add([&](const std::string& url) { events.push_back("mail " + url); });
  page->HasClosed().Add([&](const std::string& url) { events.push_back("closed " + url); });
  RunFrames(1);
  const WebViewPlugin& plugin = engine::GetService<WebViewPlugin>();
  // This has to end the test on failure, because front() on an empty container is undefined.
  ASSERT_EQ(plugin.GetWindows().size(), 1u);
  EXPECT_EQ(plugin.GetWindows().front().screen->GetContent().closeText, "Back");
  // The plugin itself never sends this message, because its placeholder page has no links.
  engine::GetService<engine::Scenes>().SendMessage("WebView", "OnMailTo", "mailto:x");
  page->Close();
  RunFrames(2);
  EXPECT_EQ(events, (std::vector<std::string>{"opened https://stadium.example", "mail mailto:x",
                                              "closed https://stadium.example"}));
  EXPECT_FALSE(page);
  EXPECT_TRUE(plugin.GetWindows().empty());
}

}  // namespace WebViewTests
}  // namespace Template
