#pragma once

#include "platform/net/http_client.h"
#include "platform/ui/canvas.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/controls/slider.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"
#include "platform/web/web_page.h"

namespace platform {

// A page for devices without a browser of our own: the text of a file or a document, and a button for the
// first link; or a document's picture, which is that button itself. Of the web it reads only what this device
// serves itself, and leaves the rest to the device's browser.
class PlainPage final : public WebPage {
 public:
  MEMBERS(text, link, label, group, bar, picture)

  void load(const std::string& address, const std::string& cookie) override;
  void loadHtml(const std::string& html) override;
  void run(const std::string&) override {}
  void addScheme(std::string scheme) override { schemes_.push_back(std::move(scheme)); }
  void setScrollMarks(bool) override {}
  void show() override;
  void hide(float seconds) override;

  void awake() override;
  void update() override;
  void destroy() override { abort(); }

  // What a reader sees of a document.
  static std::string textOf(std::string_view html);
  // "scheme://path?key=value&key=value"
  static Message messageOf(std::string_view address);

 private:
  void present(std::string text, std::string link);
  void presentDocument(const std::string& html);
  void presentPicture(const std::string& address);
  void fetch(const std::string& address, const std::string& cookie);
  void abort();
  void follow();

  Ref<Text> text_, label_;
  Ref<Button> link_;
  Ref<CanvasGroup> group_;
  Ref<ScrollBar> bar_;  // seen only when there is more than fits
  Ref<Image> picture_;
  std::vector<std::string> schemes_;
  std::string address_;
  HttpClient::Ticket fetching_ = 0;  // 0: nothing
  bool loading_ = false;
  int error_ = 0;
  float fading_ = 0;  // how much of it goes each second
};

}  // namespace platform
