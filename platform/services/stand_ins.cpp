// What this build brings along in place of outside services. Each answers as the real one would where it has
// nothing to offer, and none pretends success.

#include <SDL.h>
#include <sys/sysinfo.h>
#include <unistd.h>

#include <cstdlib>
#include <deque>
#include <fstream>

#include "platform/core/callback.h"
#include "platform/core/node.h"
#include "platform/core/outside.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/render/screen.h"
#include "platform/services/ads.h"
#include "platform/services/device.h"
#include "platform/services/notifications.h"
#include "platform/services/sharing.h"

namespace platform {
namespace {

// Filled by addLaunchLink, which needs no Device yet, and emptied by Desktop::takeLaunchLinks.
std::vector<std::string> launchLinks;
struct {
  std::string id, version;
} package;

bool isWebAddress(const std::string& address) {
  for (char c : address)
    if (c <= ' ' || c == '"' || c == '\\' || c == '<' || c == '>') return false;
  return address.starts_with("https://") || address.starts_with("http://");
}

// Someone sits before the screen: not so in tests and headless runs.
bool hasDesktop() {
  // SDL gives null until its video part is started, which counts as no desktop.
  const char* driver = SDL_GetCurrentVideoDriver();
  return driver && std::string_view(driver) != "offscreen";
}

class Desktop final : public Device {
 public:
  Desktop() {
    // The listener holds `this`, so the destructor has to unsubscribe it before the object goes.
    subscription_ = Log::subscribe([this](const Log::Line& line) {
      constexpr std::size_t kKept = 1000;
      log_.push_back(line.message);
      if (log_.size() > kKept) log_.pop_front();
    });
  }
  ~Desktop() override { Log::unsubscribe(subscription_); }
  void saveLogs() override {
    std::string all;
    for (const std::string& line : log_) all += line + '\n';
    if (auto error = Files::write(Folders::data() / "device.log", all))
      Log::error("the log can't be saved: " + error.message());
  }
  std::string clipboard() override {
    // Without a desktop the text that was set last comes back, so setting and reading still agree.
    if (!hasDesktop()) return clipboard_;
    // SDL hands over the memory of this text, which has to be released with SDL_free.
    std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
    return text ? text.get() : "";
  }
  void setClipboard(std::string text) override {
    clipboard_ = std::move(text);
    if (hasDesktop()) SDL_SetClipboardText(clipboard_.c_str());
  }
  // Leaves an empty list behind, so each link is handed out once.
  std::vector<std::string> takeLaunchLinks() override { return std::exchange(launchLinks, {}); }

  // "ja_JP.UTF-8" in the environment.
  std::string locale() override {
    const char* language = std::getenv("LANG");
    std::string locale = language ? language : "";
    locale = locale.substr(0, locale.find('.'));
    // "en_US.UTF-8" has become "en_US" here, while "C" or nothing is too short and turns into
    // "ja_JP". country() relies on this: it takes the two letters from place 3 without a check of
    // its own.
    return locale.size() < 5 || locale[2] != '_' ? "ja_JP" : locale;
  }
  std::string country() override { return locale().substr(3, 2); }
  std::string region() override { return country(); }

  std::int64_t totalMemory() override { return memory(&sysinfo_t::totalram); }
  std::int64_t freeMemory() override { return memory(&sysinfo_t::freeram); }
  std::int64_t usedMemory() override {
    std::int64_t pages = 0, resident = 0;
    // The first two numbers are the whole and the resident size in pages: 500 resident pages of
    // 4096 bytes make 2048000.
    std::ifstream("/proc/self/statm") >> pages >> resident;
    return resident * sysconf(_SC_PAGESIZE);
  }

  Vec2 displaySize() override { return kScreenSize; }
  Box displayArea() override { return {0, 0, kScreenSize.x, kScreenSize.y}; }
  float batteryLevel() override { return -1; }
  bool charging() override { return false; }
  void keepAwake(bool awake) override {
    if (hasDesktop()) awake ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
  }
  // Of use on tablets and the like; a screen on a desk doesn't tell how it stands.
  void turnPicture(bool turns) override {
    constexpr const char* kWays[] = {"", "LandscapeLeft", "LandscapeRight", "Portrait", "PortraitUpsideDown"};
    // The list follows the numbers of SDL's orientations, from 0 for unknown to 4 for portrait
    // upside down. A picture that may turn takes entry 0; else the entry of the present
    // orientation is taken.
    if (hasDesktop()) SDL_SetHint(SDL_HINT_ORIENTATIONS, kWays[turns ? 0 : SDL_GetDisplayOrientation(0)]);
  }

  bool openAddress(const std::string& address) override {
    if (!isWebAddress(address)) return Log::warning("only web addresses are opened outside"), false;
    return hasDesktop() && SDL_OpenURL(address.c_str()) == 0;
  }
  void openReview(const ReviewQuestion& question) override {
    Log::info("a review would be asked for: " + question.title);
    // The listener is copied now, so the one set at the time of asking is answered, even if
    // another is set before this runs.
    Outside::post([answer = onReviewAnswer] {
      if (answer) answer("cancel");
    });
  }
  std::string packageId() override { return package.id; }
  std::string version() override { return package.version; }

 private:
  using sysinfo_t = struct sysinfo;
  template <class Field>
  static std::int64_t memory(Field field) {
    // `struct` is needed, as the function of the same name hides the type. The kernel counts in
    // units of mem_unit bytes, hence the product; a failed call gives 0.
    struct sysinfo info{};
    return sysinfo(&info) == 0 ? static_cast<std::int64_t>(info.*field) * info.mem_unit : 0;
  }
  std::string clipboard_;
  std::deque<std::string> log_;  // its last lines
  int subscription_ = 0;
};

class NoticeList final : public LocalNotifications {
 public:
  void add(Notice notice) override {
    // Keeps ids unique. The replaced notice moves to the end: adding 1 to 1, 2 leaves 2, 1.
    remove(notice.id);
    notices_.push_back(std::move(notice));
  }
  void remove(int id) override {
    std::erase_if(notices_, [id](auto& notice) { return notice.id == id; });
  }
  std::vector<Notice> planned() override { return notices_; }

 private:
  std::vector<Notice> notices_;
};

class Recorder final : public Tracking {
 public:
  void start() override {}
  void setUserInfo(const std::string&) override {}
  void track(const Event& event) override { events_.push_back(event); }
  const std::vector<Event>& tracked() override { return events_; }

 private:
  std::vector<Event> events_;
};

class NoSharing final : public Sharing {
 public:
  bool share(const std::string&, const std::string&, const std::string&) override { return false; }
};

class NoSocialLogin final : public SocialLogin {
 public:
  void start(const std::string&, const std::string&) override {}
  const Session* session() override { return nullptr; }
  void logIn(std::function<void(const Session&)>,
             std::function<void(int, const std::string&)> failed) override {
    // Posted rather than called, so logIn has returned before the caller hears of the failure.
    // `failed` must hold a function.
    Outside::post([failed = std::move(failed)] { failed(1, "not available"); });
  }
  void logOut() override {}
};

}  // namespace

void reportTo(std::string object, std::string operation, std::string text) {
  // The texts move into the closure, which outlives this call. The object is looked up only when
  // the report is delivered, so one that came into being meanwhile can still take it.
  Outside::post([object = std::move(object), operation = std::move(operation), text = std::move(text)] {
    Ref<Node> node = Node::any(object);
    if (!node || !node->call(operation, {0, text}))
      Log::warning("nobody takes the report " + operation + " for " + object);
  });
}

void addLaunchLink(std::string link) { launchLinks.push_back(std::move(link)); }
void setPackage(std::string id, std::string version) { package = {std::move(id), std::move(version)}; }

// Service::get calls such a maker the first time it is asked while nothing has been set, and owns
// what it gives.
std::unique_ptr<Device> Device::standIn() { return std::make_unique<Desktop>(); }
std::unique_ptr<LocalNotifications> LocalNotifications::standIn() { return std::make_unique<NoticeList>(); }
std::unique_ptr<PushModule> PushModule::standIn() { return std::make_unique<NoPush>(); }
std::unique_ptr<AdKit> AdKit::standIn() { return std::make_unique<NoAds>(); }
std::unique_ptr<Tracking> Tracking::standIn() { return std::make_unique<Recorder>(); }
std::unique_ptr<Sharing> Sharing::standIn() { return std::make_unique<NoSharing>(); }
std::unique_ptr<SocialLogin> SocialLogin::standIn() { return std::make_unique<NoSocialLogin>(); }

}  // namespace platform
