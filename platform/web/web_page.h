#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "platform/core/component.h"
#include "platform/services/service.h"

namespace platform {

// Shows a web page within its object's rectangle. Its events come in a later frame than the load that they
// are about.
class WebPage : public Component {
 public:
  // A link that the page followed, when its scheme is one of those registered.
  struct Message {
    std::string scheme, path;
    std::vector<std::pair<std::string, std::string>> arguments;
  };
  static constexpr int kBackKey = 4, kCancelled = -999;

  // Always fetched anew, in place of what is being loaded. Other addresses than http, https and file fail.
  // `cookie` goes with this address only; empty for none.
  virtual void load(const std::string& address, const std::string& cookie) = 0;
  virtual void loadHtml(const std::string& html) = 0;
  virtual void run(const std::string& script) = 0;
  virtual void addScheme(std::string scheme) = 0;
  // Whether it bounces at its ends and has scroll bars.
  virtual void setScrollMarks(bool shown) = 0;
  // Hidden until it is shown first.
  virtual void show() = 0;
  virtual void hide(float seconds) = 0;

  Event<> onFinished;
  Event<int> onFailed;
  Event<const Message&> onMessage;
  Event<int> onKey;
};

// Makes the device's own web pages. The stand-in shows what a page says as plain text, and offers to open an
// address in the browser.
class WebPages {
 public:
  virtual ~WebPages() = default;
  static std::unique_ptr<WebPages> standIn();
  virtual Ref<WebPage> open(const Ref<Node>& area) = 0;
};

using WebPageService = Service<WebPages>;

}  // namespace platform
