/*
 * Keeps a list of open pages, each with a placeholder screen, and reports their opening and
 * closing to the WebView object through the platform queue. Close just asks the newest screen to
 * close; the window leaves the list in that screen's callback.
 */
#include "template/panels/web_view_plugin.h"

#include <utility>

#include "engine/base/platform_queue.h"
#include "engine/base/services.h"
#include "engine/scene/scenes.h"

namespace Template {

namespace {

void SendToWebView(const char* method, const std::string& parameter) {
  // The lambda copies parameter but keeps just the pointer to method, so pass string literals.
  engine::GetService<engine::PlatformQueue>().Post([method, parameter] {
    engine::GetService<engine::Scenes>().SendMessage(WebViewPlugin::receiverName, method,
                                                     parameter);
  });
}

}  // namespace

void WebViewPlugin::Show(WebPage page) {
  const int number = ++lastNumber_;
  const StandInContent content{.title = page.style == "notitle" ? std::string() : page.title,
                               .text = "loc_template_page_text",
                               .detail = page.url,
                               .closeText = page.closeButtonText};
  SendToWebView("OnOpen", page.url);
  // Copied now because page is moved into the window below.
  const std::string url = page.url;
  windows_.push_back({.number = number, .page = std::move(page)});
  windows_.back().screen = StandInScreen::Show(content, [this, number, url] {
    // Erased by number, since positions shift when an older page closes first and two pages can
    // share a URL.
    std::erase_if(windows_, [number](const Window& window) { return window.number == number; });
    SendToWebView("OnClose", url);
  });
}

void WebViewPlugin::Close() {
  if (!windows_.empty()) {
    if (const engine::Ref<StandInScreen> screen = windows_.back().screen) {
      screen->Close();
    }
  }
}

}  // namespace Template
