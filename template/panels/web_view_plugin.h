#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/type/enumeration.h"
#include "template/adverts/stand_in_screen.h"

namespace Template {

enum class WebViewOrientation { Unspecified = -1, Landscape = 0, Portrait = 1 };

struct WebPage {
  std::string url;
  std::string title;
  std::string closeButtonText;
  // "default", or "notitle" for a window without a title bar.
  std::string style;
  WebViewOrientation orientation = WebViewOrientation::Unspecified;
  // Whether the game handles mail links instead of the device.
  bool interceptMailTo = false;
  std::string deepLinkScheme;
};

// A local replacement for a service that opens web pages above the game. Shows a placeholder screen
// with the page's address instead of the page. Main thread only.
class WebViewPlugin {
 public:
  // When a page opens or closes, the scene object with this name gets the message OnOpen or OnClose
  // with the page's address.
  static constexpr std::string_view receiverName = "WebView";

  void Show(WebPage page);
  // Closes the page that was opened last.
  void Close();

  struct Window {
    int number = 0;
    WebPage page;
    engine::Ref<StandInScreen> screen;
  };
  // One window for each open page.
  const std::vector<Window>& GetWindows() const { return windows_; }

 private:
  int lastNumber_ = 0;
  std::vector<Window> windows_;
};

}  // namespace Template
