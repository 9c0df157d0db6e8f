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
  // Whether the game is told of mail links instead of the device.
  bool interceptMailTo = false;
  std::string deepLinkScheme;
};

// Opens web pages over the game. A service; main thread only. Here a page is a screen that shows
// its address, and nothing is loaded.
//
// What happens to a page reaches the object of the name below as a message: OnOpen, OnClose,
// OnStore and OnMailTo, each with a text.
class WebViewPlugin {
 public:
  static constexpr std::string_view receiverName = "WebView";

  void Show(WebPage page);
  // The page that was opened last.
  void Close();

  struct Window {
    int number = 0;
    WebPage page;
    engine::Ref<StandInScreen> screen;
  };
  // Those that are open.
  const std::vector<Window>& GetWindows() const { return windows_; }

 private:
  int lastNumber_ = 0;
  std::vector<Window> windows_;
};

}  // namespace Template
