#include "framework/debug/screen_report.h"

#include <strings.h>

#include <random>

#include "platform/core/clock.h"
#include "platform/render/graphics_card.h"
#include "platform/render/window.h"
#include "platform/services/device.h"
#include "platform/services/hardware.h"

KNOWN(QRVFW::DevCap::Manager)

namespace QRVFW::DevCap {

using platform::HttpClient;
using platform::Wait;

namespace {

// ---------------------------------------------------------------- the form

// A web form with a file in it.
class Form {
 public:
  void addFile(const std::string& name, const std::string& file, const std::string& type,
               std::span<const std::uint8_t> bytes) {
    open(name, "; filename=\"" + file + "\"\r\nContent-Type: " + type);
    body_.append(reinterpret_cast<const char*>(bytes.data()), bytes.size()).append("\r\n");
  }
  void add(const std::string& name, const std::string& value) {
    open(name, "");
    body_.append(value).append("\r\n");
  }
  std::string type() const { return "multipart/form-data; boundary=" + boundary_; }
  std::string end() { return std::move(body_) + "--" + boundary_ + "--\r\n"; }

 private:
  void open(const std::string& name, const std::string& more) {
    body_ +=
        "--" + boundary_ + "\r\nContent-Disposition: form-data; name=\"" + name + "\"" + more + "\r\n\r\n";
  }
  // Nothing that is sent contains it.
  static std::string makeBoundary() {
    std::random_device random;
    std::string text = "report";
    for (int i = 0; i < 4; ++i) text += std::to_string(random());
    return text;
  }
  std::string boundary_ = makeBoundary(), body_;
};

Form makeForm(const platform::Bitmap& image, const Request& request) {
  using M = Manager;
  auto hardware = platform::Hardware::read();
  platform::Vec2 screen = platform::Window::drawnSize();
  const std::pair<const char*, std::string> fields[] = {
      {"ProductName", M::productName},
      {"ClientVersion", M::clientVersion},
      {"ServerVersion", M::serverVersion},
      {"ClientRevision", M::clientRevision},
      {"ServerRevision", M::serverRevision},
      {"Account", std::to_string(M::userID)},  // the account itself is a key, and stays here
      {"UserName", M::userName},
      {"EngineVersion", platform::DeviceService::get().version()},
      {"Platform", "Linux"},
      {"OS", hardware.system},
      {"Device", hardware.model},
      {"CPU", hardware.processor},
      {"GPU", platform::graphicsCard()},
      {"BaseURL", M::serverURL},
      {"AssetBundleURL", M::assetBundleURL},
      {"AssetBundle", M::isAssetBundle ? "true" : "false"},
      {"Width", std::to_string(std::lround(screen.x))},
      {"Height", std::to_string(std::lround(screen.y))},
      {"Memo", request.memo},
      {"csrfmiddlewaretoken", M::token},
  };
  Form form;
  form.addFile("Capture", "capture.png", "image/png", image.encode());
  for (auto& [key, value] : fields) form.add(key, value);
  return form;
}

std::shared_ptr<HttpClient::Request> makePost(const platform::Bitmap& image, const Request& request) {
  Form form = makeForm(image, request);
  auto post = std::make_shared<HttpClient::Request>();
  post->url = request.url;
  post->headers = {{"Content-Type", form.type()}};
  if (!Manager::uploadUserAgent.empty()) post->headers.emplace_back("User-Agent", Manager::uploadUserAgent);
  if (Manager::requireToken) {
    post->headers.emplace_back("Cookie", request.cookie);
    post->headers.emplace_back("Referer", Manager::uploadURL);
  }
  post->body = form.end();
  return post;
}

// What a browser would send back: names and values without what is said about them.
std::string cookiesOf(const HttpClient::Reply& reply) {
  std::string cookies;
  for (auto& [name, value] : reply.headers)
    if (::strcasecmp(name.c_str(), "Set-Cookie") == 0)
      cookies += (cookies.empty() ? "" : "; ") + value.substr(0, value.find(';'));
  return cookies;
}

// False when another one is under way, which the request hears.
bool mayStart(const RequestRef& request, bool busy, const char* refusal) {
  if (request && busy) request->endCallback(false, refusal, {});
  return request && !busy;
}

}  // namespace

RequestRef Request::Create(const std::string& url, const std::string& memo, const std::string& cookie,
                           UploadEndEvent end) {
  auto request = std::make_shared<Request>();
  request->url = url.empty() ? Manager::uploadURL : url;
  request->memo = memo.empty() ? Manager::memo : memo;
  request->cookie = cookie;
  request->endCallback.add(std::move(end));
  return request;
}

// ---------------------------------------------------------------- what can be started

void Manager::StartUpload(const RequestRef& request, Image image) {
  if (mayStart(request, isUploading, ErrorMessage::UploadingNow))
    startRoutine(upload(request, std::move(image)));
}

void Manager::StartRequestToken(const RequestRef& request) {
  if (mayStart(request, isGettingToken, ErrorMessage::RequestingTokenNow))
    startRoutine(requestToken(request));
}

void Manager::StartCaptureAndUpload(const RequestRef& request) {
  if (mayStart(request, isCapturing, ErrorMessage::CapturingNow)) startRoutine(capture(nullptr, request));
}

void Manager::StartCaptureAndUploadWithToken(const RequestRef& tokenRequest,
                                             const RequestRef& uploadRequest) {
  if (tokenRequest && mayStart(uploadRequest, isCapturing, ErrorMessage::CapturingNow))
    startRoutine(capture(tokenRequest, uploadRequest));
}

bool Manager::IsCaptureTriggerOn() {
  constexpr float kShake = 2.5f;
  constexpr int kFrames = 5;
  if (isGettingToken || isCapturing || isUploading) return shakeFrameCount = 0, false;
  bool shakes = glm::length(platform::Hardware::acceleration) > kShake;
  shakeFrameCount = shakes ? shakeFrameCount + 1 : 0;
  if (shakeFrameCount == kFrames) return shakeFrameCount = 0, true;
  return onTriggerFunc && onTriggerFunc();
}

// ---------------------------------------------------------------- how it goes

platform::Routine Manager::ask(std::shared_ptr<HttpClient::Request> what, float limit, const char* late,
                               ReplyRef reply) {
  double start = platform::Clock::real();
  auto ended = std::make_shared<bool>(false);
  auto ticket = HttpClient::send(std::move(*what), {this, [reply, ended](auto& answer) {
                                                      *reply = std::move(answer);
                                                      *ended = true;
                                                    }});
  while (!*ended && platform::Clock::real() - start <= limit) co_yield Wait{};
  if (*ended) co_return;
  HttpClient::abort(ticket);
  reply->error = late;
}

platform::Routine Manager::upload(RequestRef request, Image image) {
  if (!image || (image->width == 0 && image->height == 0)) {
    request->endCallback(false, ErrorMessage::ImageInvalid, {});
    co_return;
  }
  isUploading = true;
  auto reply = std::make_shared<HttpClient::Reply>();
  std::shared_ptr<HttpClient::Request> post;
  try {
    post = makePost(*image, *request);
  } catch (const std::exception& failure) {
    reply->error = std::string(ErrorMessage::ExceptionOccured) + "\n" + failure.what();
  }
  if (post) {
    auto asked = startRoutine(ask(post, uploadLimitTime, ErrorMessage::UploadTimeOut, reply));
    co_yield Wait{.routine = asked};
  }
  request->endCallback(reply->ok(), reply->ok() ? reply->body : reply->error, {});
  isUploading = false;
}

platform::Routine Manager::requestToken(RequestRef request) {
  isGettingToken = true;
  auto get = std::make_shared<HttpClient::Request>();
  get->url = request->url;
  if (!uploadUserAgent.empty()) get->headers = {{"User-Agent", uploadUserAgent}};
  auto reply = std::make_shared<HttpClient::Reply>();
  auto asked = startRoutine(ask(get, requestTokenLimitTime, ErrorMessage::RequestTokenTimeOut, reply));
  co_yield Wait{.routine = asked};
  request->endCallback(reply->ok(), reply->ok() ? reply->body : reply->error, cookiesOf(*reply));
  isGettingToken = false;
}

platform::Routine Manager::capture(RequestRef tokenRequest, RequestRef uploadRequest) {
  isCapturing = true;
  co_yield Wait{.frameEnd = true};
  Image image;
  if (auto picture = platform::Window::picture())
    image = std::make_shared<const platform::Bitmap>(std::move(*picture));

  if (tokenRequest) {
    uploadRequest->cookie.clear();
    int listener = tokenRequest->endCallback.add(
        UploadEndEvent::always([uploadRequest](bool success, auto& text, auto& cookie) {
          if (success) token = text, uploadRequest->cookie = cookie;
        }));
    auto asked = startRoutine(requestToken(tokenRequest));
    co_yield Wait{.routine = asked};
    tokenRequest->endCallback.remove(listener);
  }
  auto sent = startRoutine(upload(uploadRequest, image));
  co_yield Wait{.routine = sent};
  isCapturing = false;
}

}  // namespace QRVFW::DevCap
