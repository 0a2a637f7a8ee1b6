#pragma once

#include "game/ui/animation/simple_anim_view.h"
#include "game/ui/window/base_window.h"
#include "platform/ui/controls/toggle.h"
#include "platform/web/web_page.h"

namespace Vexa {

// The web area of a window: loads one page after the other, shows a page of its own when one fails, and opens
// links with the schemes of the browser outside.
class WebViewBase final : public platform::Component {
 public:
  using WebPage = platform::WebPage;
  static constexpr const char *SCHEME_WEB_BROWSER = "web-browser",
                              *SCHEME_WEB_BROWSER_SECURE = "secure-web-browser",
                              *SCHEME_SCENE_TRANS = "scene-trans";

  platform::Callback<const WebPage::Message&> onReceiveMessage;  // from links with any other scheme
  platform::Callback<> onClose;                                  // the back key
  platform::Event<int> onError;
  platform::Event<bool> onLoading;

  void Setup();
  // Waits for a page that is being loaded; the latest address wins.
  void PlayWebView(const std::string& url);
  void PlayWebViewHTMLString(const std::string& txt);
  void Close();
  platform::Ref<WebPage> page() const { return webView; }

  void update() override {
    if (isProgressing && !isLoading) changePage();
  }

 private:
  void changePage();
  void load(bool begins);
  void OnPageFinished();
  void OnPageError(int code);
  void OnMessage(const WebPage::Message& message);

  platform::Ref<WebPage> webView;
  bool isLoading = false, isProgressing = false;
  std::string changeUrl;
};

namespace Common::UI::WebView {

// A web page in the common frame.
class View final : public BaseWindow::ContentViewBase {
 public:
  // Declines to see the page again on the same day.
  struct ToDayUnView {
    FIELDS(obj, tgl)
    platform::Ref<platform::Node> obj;
    platform::Ref<platform::Toggle> tgl;
  };
  FIELDS_AFTER(ContentViewBase, wv, status_text, indicator, toDayUnView)

  // An address without a web scheme is a file that the game brings with it, "/html/oss.txt".
  static platform::Ref<View> Create(const std::optional<std::string>& title, const std::string& url,
                                    platform::Callback<> closed = {});
  // Only a picture; `tap` is called once at most.
  static platform::Ref<View> CreatePict(const std::string& url, platform::Callback<> tap,
                                        platform::Callback<> closed = {});
  // Pages may keep files beside theirs, so it is copied to where they can. Empty when it is no such file.
  static std::string GetFileUrl(const std::string& path);

  void SetToDayUnView(bool isView, bool isOn);
  bool isOnToDayUnView() const { return toDayUnView.tgl && toDayUnView.tgl->isOn(); }
  void WindowClose();

 private:
  static platform::Ref<View> make(const std::optional<std::string>& title, const char* path, bool fit,
                                  platform::Callback<> closed);
  void OnLoading(bool enable);
  void OnError(int code);

  platform::Ref<WebViewBase> wv;
  platform::Ref<platform::Text> status_text;
  platform::Ref<SimpleAnimView> indicator;
  ToDayUnView toDayUnView;
  bool _jumpFlag = false, _is_loading = false, _is_error = false;
};

}  // namespace Common::UI::WebView

}  // namespace Vexa
