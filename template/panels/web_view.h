#pragma once

#include <string>

#include "engine/base/event.h"
#include "framework/kernel/engine_behaviour.h"
#include "template/panels/web_view_plugin.h"

namespace Template {

// A web page that covers the game. Its scene object is destroyed when the page is closed, right
// after HasClosed has been raised.
class WebView final : public Brumbold::EngineBehaviour {
 public:
  static void Describe(engine::TypeBuilder<WebView>& type);

  using Orientation = WebViewOrientation;
  enum class TitleBar { Hide, Show };
  enum class MailLinks { Follow, Intercept };

  static engine::Ref<WebView> OpenWebView(const std::string& url, const std::string& title,
                                          const std::string& closeButtonText,
                                          TitleBar titleBar = TitleBar::Show,
                                          Orientation orientation = Orientation::Unspecified,
                                          MailLinks mailLinks = MailLinks::Follow,
                                          const std::string& deepLinkScheme = {});
  void Close();

  // HasOpened and HasClosed pass the page's URL. StoreHasOpened and MailToHasOpened are never
  // raised, because a placeholder without links is shown instead of the page.
  engine::Event<const std::string&>& HasOpened() { return hasOpened_; }
  engine::Event<const std::string&>& HasClosed() { return hasClosed_; }
  engine::Event<const std::string&>& StoreHasOpened() { return storeHasOpened_; }
  engine::Event<const std::string&>& MailToHasOpened() { return mailToHasOpened_; }

 private:
  // WebViewPlugin calls these functions by name. If several pages are open, only the WebView that
  // was opened first receives the calls.
  void OnOpen(const std::string& parameter) { hasOpened_.Raise(parameter); }
  void OnClose(const std::string& parameter);
  void OnStore(const std::string& parameter) { storeHasOpened_.Raise(parameter); }
  void OnMailTo(const std::string& parameter) { mailToHasOpened_.Raise(parameter); }

  engine::EventSource<const std::string&> hasOpened_;
  engine::EventSource<const std::string&> hasClosed_;
  engine::EventSource<const std::string&> storeHasOpened_;
  engine::EventSource<const std::string&> mailToHasOpened_;
};

}  // namespace Template
