/*
 * Opens a web page through WebViewPlugin and turns the plugin's messages into events. OpenWebView
 * creates the receiving scene object and shows the page; the plugin then sends OnOpen and later
 * OnClose, which raises HasClosed and destroys the object.
 */
#include "template/panels/web_view.h"

#include "engine/base/logger.h"
#include "engine/base/object_heap.h"
#include "engine/base/services.h"
#include "engine/scene/scenes.h"
#include "engine/type/type_builder.h"

namespace Template {

void WebView::Describe(engine::TypeBuilder<WebView>& type) {
  type.Base<Brumbold::EngineBehaviour>();
  // The plugin sends its messages by name, so these names must match the strings in its calls.
  type.Method("OnOpen", &WebView::OnOpen);
  type.Method("OnClose", &WebView::OnClose);
  type.Method("OnStore", &WebView::OnStore);
  type.Method("OnMailTo", &WebView::OnMailTo);
}

engine::Ref<WebView> WebView::OpenWebView(const std::string& url, const std::string& title,
                                          const std::string& closeButtonText, TitleBar titleBar,
                                          Orientation orientation, MailLinks mailLinks,
                                          const std::string& deepLinkScheme) {
  // The object must exist under receiverName before Show, because Show already sends OnOpen to
  // that name.
  const engine::Ref<WebView> webView = engine::GetService<engine::Scenes>()
                                           .CreateObject(std::string(WebViewPlugin::receiverName))
                                           ->AddComponent<WebView>();
  engine::GetService<WebViewPlugin>().Show(
      {.url = url,
       .title = title,
       .closeButtonText = closeButtonText,
       .style = titleBar == TitleBar::Show ? "default" : "notitle",
       .orientation = orientation,
       .interceptMailTo = mailLinks == MailLinks::Intercept,
       .deepLinkScheme = deepLinkScheme});
  return webView;
}

void WebView::Close() {
  // Destroys nothing itself; the scene object goes when OnClose arrives.
  engine::GetService<WebViewPlugin>().Close();
}

void WebView::OnClose(const std::string& parameter) {
  // An exception from a handler is logged here, so that the object is still destroyed.
  engine::CatchAndLog(engine::Ref<engine::Object>(this), [&] { hasClosed_.Raise(parameter); });
  engine::Destroy(GetSceneObject());
}

}  // namespace Template
