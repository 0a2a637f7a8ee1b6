/*
 * Shows web pages, pictures and files of the game in a window. View::make builds the window and
 * has WebViewBase::Setup open the page and listen to it; the Create methods then start a load,
 * which the finished or failed event of the page ends. Starts and ends go through load(), which
 * keeps isLoading and tells the View, so that its indicator and error state follow. An address
 * that arrives during a load waits in changeUrl until update() finds the page free.
 */
#include "game/ui/window/web_view.h"

#include "framework/http/manager.h"
#include "framework/scene/back_key.h"
#include "game/common/sound.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/services/device.h"

KNOWN(Vexa::WebViewBase)
KNOWN(Vexa::Common::UI::WebView::View)

namespace Vexa {

using platform::Callback;
using platform::Ref;
using platform::WebPage;

namespace {

// Takes from a page what belongs to a browser and not to a game.
constexpr const char* kKeepStill =
    "document.body.style.webkitTouchCallout='none';document.body.style.mozTouchCallout='none';"
    "document.body.style.touchCallout='none';document.body.style.webkitUserSelect='none'; "
    "document.body.style.mozUserSelect='none'; document.body.style.userSelect='none'; "
    "window.onselectstart = function(event) {event.preventDefault();event.stopPropagation();return false;};"
    "window.oncontextmenu = function(event) {event.preventDefault();event.stopPropagation();return false;};"
    "window.onmousedown = function(event) {event.preventDefault();event.stopPropagation();return false;};";

// Quotes are replaced as well as angle brackets, because CreatePict puts the address between
// single quotes, where a bare one would end the attribute.
std::string escapeHtml(std::string_view text) {
  std::string escaped;
  for (char c : text) {
    switch (c) {
      case '&': escaped += "&amp;"; break;
      case '<': escaped += "&lt;"; break;
      case '>': escaped += "&gt;"; break;
      case '"': escaped += "&quot;"; break;
      case '\'': escaped += "&#39;"; break;
      default: escaped += c;
    }
  }
  return escaped;
}

std::string_view hostOf(std::string_view address) {
  std::size_t from = address.find("://");
  if (from == address.npos) return {};
  address.remove_prefix(from + 3);
  return address.substr(0, address.find_first_of("/\\?#"));
}

// The session is for the game's own server, and never goes over an open line.
std::string cookieFor(std::string_view address) {
  using QRVFW::Http::Manager;
  // Without the check for an empty host, an address with no host would match a server root that
  // has none.
  std::string_view own = hostOf(Manager::ServerRoot("sim"));
  bool may = !Manager::SessionID.empty() && !own.empty() && address.starts_with("https://") &&
             hostOf(address) == own;
  return may ? "JSESSIONID=" + Manager::SessionID : std::string();
}

}  // namespace

// Meant to run once for a window, since each run adds the listeners again. When the service gives
// no page, webView stays empty and the play methods return without doing anything.
void WebViewBase::Setup() {
  if (!webView) webView = platform::WebPageService::get().open(&node());
  if (!webView) return;
  for (const char* scheme : {SCHEME_WEB_BROWSER, SCHEME_WEB_BROWSER_SECURE, SCHEME_SCENE_TRANS})
    webView->addScheme(scheme);
  webView->onFinished.add({this, [this] { OnPageFinished(); }});
  webView->onFailed.add({this, [this](int code) { OnPageError(code); }});
  webView->onMessage.add({this, [this](auto& message) { OnMessage(message); }});
  webView->onKey.add({this, [this](int key) {
                        if (key != WebPage::kBackKey) return;
                        QRVFW::Scene::BackKey::Entry();
                        onClose();
                      }});
}

// While A loads, calls for B and then C leave only C in changeUrl, and update() loads it after A
// has ended. B is never loaded.
void WebViewBase::PlayWebView(const std::string& url) {
  if (!webView) return;
  changeUrl = url;
  isProgressing = true;
  if (!isLoading) changePage();
}

void WebViewBase::changePage() {
  // Cleared first, or update() would load the same address again as soon as this load ended.
  isProgressing = false;
  // Comes before the call to the page, so that even an answer given during that call finds the
  // load begun and can end it.
  load(true);
  webView->load(changeUrl, cookieFor(changeUrl));
}

// Doesn't wait for a load under way, unlike PlayWebView. An address still waiting in changeUrl
// follows once this text has finished.
void WebViewBase::PlayWebViewHTMLString(const std::string& txt) {
  if (!webView) return;
  load(true);
  webView->loadHtml(txt);
}

void WebViewBase::load(bool begins) {
  isLoading = begins;
  onLoading(begins);
}

void WebViewBase::Close() {
  if (webView) webView->hide(0.2f);
}

void WebViewBase::OnPageFinished() {
  // Runs for every finished page, because it changes only the document at hand, and before show(),
  // so that the page isn't seen without it.
  webView->run(kKeepStill);
  webView->show();
  load(false);
}

void WebViewBase::OnPageError(int code) {
  // A cancelled load brings neither the failure page nor onError, and isLoading stays as it was.
  if (code == WebPage::kCancelled) return;
  load(false);
  PlayWebViewHTMLString("<html><head></head><body><h3>読み込みに失敗しました。</h3><p>[code:" +
                        std::to_string(code) + "]</p></body></html>");
  // Has to come last. Loading the failure page calls onLoading(true), on which the View clears its
  // error flag and hides the status, so an error told earlier would be wiped out.
  onError(code);
}

void WebViewBase::OnMessage(const WebPage::Message& message) {
  bool secure = message.scheme == SCHEME_WEB_BROWSER_SECURE;
  // Links with other schemes, SCHEME_SCENE_TRANS among them, go to the owner of the area instead
  // of the browser.
  if (!secure && message.scheme != SCHEME_WEB_BROWSER) return onReceiveMessage(message);
  std::string address = (secure ? "https://" : "http://") + message.path;
  char before = '?';
  for (auto& [key, value] : message.arguments) address += std::exchange(before, '&') + key + "=" + value;
  platform::DeviceService::get().openAddress(address);
}

namespace Common::UI::WebView {

using Sound = Util::Sound::Player;

namespace {

std::string addressOf(const std::string& url) {
  bool onTheWeb = url.find("http://") != url.npos || url.find("https://") != url.npos;
  // Such an address goes to GetFileUrl, which gives an empty string for it because it doesn't
  // begin with a slash.
  if (url.starts_with("file:")) onTheWeb = false;  // whatever it says behind that
  return onTheWeb ? url : View::GetFileUrl(url);
}

}  // namespace

// Returns the window unopened and with nothing loading, so that CreatePict can still add its
// scheme and listener before the page gets its text.
Ref<View> View::make(const std::optional<std::string>& title, const char* path, bool fit, Callback<> closed) {
  auto window = CreateBase<View>(title, path, {.fit = fit});
  View* self = window.get();
  self->SetButton(0, "閉じる", BUTTON_COLOR::White, {self, [self] { self->WindowClose(); }}, false);
  self->SetCloseWindowDelegate(std::move(closed));
  self->wv->onLoading.add({self, [self](bool enable) { self->OnLoading(enable); }});
  self->wv->onError.add({self, [self](int code) { self->OnError(code); }});
  self->wv->Setup();
  self->wv->onClose = {self, [self] { self->WindowClose(); }};
  return window;
}

Ref<View> View::Create(const std::optional<std::string>& title, const std::string& url, Callback<> closed) {
  auto window = make(title, "Prefabs/UI/Common/ui_webview_window", false, std::move(closed));
  window->wv->PlayWebView(addressOf(url));
  window->OpenWindow();
  return window;
}

Ref<View> View::CreatePict(const std::string& url, Callback<> tap, Callback<> closed) {
  auto window = make({}, "Prefabs/UI/Common/ui_webview_picture_window", true, std::move(closed));
  if (auto page = window->wv->page()) {
    page->setScrollMarks(false);
    page->addScheme("pictviewtap");
    // A tap counts only when the page has finished and no error was reported. The flag is set with
    // the first one that counts and isn't cleared again, so later taps do nothing.
    page->onMessage.add({window.get(), [self = window.get(), tap](auto& message) {
                           if (message.scheme != "pictviewtap" || self->_is_loading || self->_is_error ||
                               !tap)
                             return;
                           if (!std::exchange(self->_jumpFlag, true)) tap();
                         }});
  }
  window->wv->PlayWebViewHTMLString(
      "<html><head><style type='text/css'>*{margin:0px;padding:0px;}</style><meta name='viewport' "
      "content='width=device-width, initial-scale=1.0, minimum-scale=1.0, user-scalable=0'></head><body>"
      "<a href='pictviewtap://action'><img src='" +
      escapeHtml(addressOf(url)) + "' style='width:100%;height:auto;'></a></body></html>");
  window->OpenWindow();
  return window;
}

std::string View::GetFileUrl(const std::string& path) {
  using platform::Files, platform::Folders;
  // The leading slash has to go, because joining a folder with an absolute path drops the folder.
  // A path without one becomes an empty name, which is turned down below.
  std::string name = path.starts_with('/') ? path.substr(1) : "";
  auto copy = Folders::persistent() / name, packaged = Folders::content() / name;
  if (!Files::isSafeName(name) || !Files::exists(packaged)) {
    platform::Log::error("no page of the game's own: " + path);
    return {};
  }
  // An update of the game brings new ones, the terms for instance.
  std::error_code error;
  auto bytes = Files::read(packaged, &error);
  // A missing copy compares as different and is written; an equal one is left alone. If the
  // packaged file can't be read, the copy stays as it is. Errors are only logged, and the address
  // is returned all the same.
  if (bytes && Files::read(copy) != bytes) error = Files::write(copy, *bytes);
  if (error) platform::Log::error(path + ": " + error.message());
  return "file:" + copy.string();
}

void View::SetToDayUnView(bool isView, bool isOn) {
  if (toDayUnView.obj) toDayUnView.obj->setActive(isView);
  // A hidden toggle is switched off, so isOnToDayUnView() can't report a choice that the player
  // was never shown.
  if (toDayUnView.tgl) toDayUnView.tgl->setOn(isOn && isView);
}

// Both the closing button and the back key end here, so the sound and the hiding of the page are
// the same for either.
void View::WindowClose() {
  Sound::PlayCancel();
  wv->Close();
  CloseWindow();
}

// Only the start of a load clears the last error. Its end leaves the status alone, so the message
// stays while the failure page is on show.
void View::OnLoading(bool enable) {
  _is_loading = enable;
  if (enable) _is_error = false;
  if (enable && status_text) status_text->node().setActive(false);
  if (indicator) enable ? indicator->Entry() : indicator->Out();
}

void View::OnError(int code) {
  // Set even when the template has no status text, because the taps on a picture depend on it.
  _is_error = true;
  if (!status_text) return;
  status_text->node().setActive(true);
  status_text->setText("http error status code:" + std::to_string(code));
}

}  // namespace Common::UI::WebView

}  // namespace Vexa
