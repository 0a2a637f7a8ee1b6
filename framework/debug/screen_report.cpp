/*
 * Sends a picture of the screen, with facts about the build and the device, as a multipart form
 * over HTTP. The Start methods turn a request away while a routine of the same kind runs;
 * otherwise they start upload, requestToken or capture, and capture runs the other two in turn.
 * Each HTTP exchange goes through ask, which waits for the answer up to a limit. Results and
 * refusals reach the caller through the request's endCallback, and isCapturing, isGettingToken and
 * isUploading are the shared state that keeps the routines apart.
 */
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

// ---------------------------------------------------------------- what is sent

// Nothing that is sent contains it.
std::string makeBoundary() {
  std::random_device random;
  std::string text = "report";
  for (int i = 0; i < 4; ++i) text += std::to_string(random());
  return text;
}

// The texts of the form, in its order.
struct Field {
  const char* key;
  // A plain function pointer, so the entries capture nothing and read the Manager's values when
  // the form is made, not when the request is created.
  std::string (*value)(const Request& request);
};
using M = Manager;
using platform::Hardware;
constexpr Field kFields[] = {
    {"ProductName", [](auto&) { return M::productName; }},
    {"ClientVersion", [](auto&) { return M::clientVersion; }},
    {"ServerVersion", [](auto&) { return M::serverVersion; }},
    {"ClientRevision", [](auto&) { return M::clientRevision; }},
    {"ServerRevision", [](auto&) { return M::serverRevision; }},
    // The account itself is a key, and stays here.
    {"Account", [](auto&) { return std::to_string(M::userID); }},
    {"UserName", [](auto&) { return M::userName; }},
    {"EngineVersion", [](auto&) { return platform::DeviceService::get().version(); }},
    {"Platform", [](auto&) { return std::string("Linux"); }},
    {"OS", [](auto&) { return Hardware::read().system; }},
    {"Device", [](auto&) { return Hardware::read().model; }},
    {"CPU", [](auto&) { return Hardware::read().processor; }},
    {"GPU", [](auto&) { return std::string(platform::graphicsCard()); }},
    {"BaseURL", [](auto&) { return M::serverURL; }},
    {"AssetBundleURL", [](auto&) { return M::assetBundleURL; }},
    {"AssetBundle", [](auto&) { return std::string(M::isAssetBundle ? "true" : "false"); }},
    {"Width", [](auto&) { return std::to_string(std::lround(platform::Window::drawnSize().x)); }},
    {"Height", [](auto&) { return std::to_string(std::lround(platform::Window::drawnSize().y)); }},
    {"Memo", [](auto& request) { return request.memo; }},
    {"csrfmiddlewaretoken", [](auto&) { return M::token; }},
};

std::shared_ptr<HttpClient::Request> makePost(const platform::Bitmap& image, const Request& request) {
  auto form = Manager::CreateWWWForm(image, request);
  HttpClient::Headers others;
  // csrfmiddlewaretoken is the field name of Django's check, which compares the token with the
  // cookie and wants a Referer over HTTPS.
  if (Manager::requireToken) others = {{"Cookie", request.cookie}, {"Referer", Manager::uploadURL}};
  auto post = std::make_shared<HttpClient::Request>();
  post->url = request.url;
  post->headers = Manager::CreateWWWHeaders(std::move(form.headers), others);
  post->body = std::move(form.body);
  return post;
}

// What a browser would send back: names and values without what is said about them.
std::string cookiesOf(const HttpClient::Reply& reply) {
  std::string cookies;
  // "a=1; Path=/" and "b=2; Secure" give "a=1; b=2"; a value without a semicolon is taken whole.
  for (auto& [name, value] : reply.headers)
    if (::strcasecmp(name.c_str(), "Set-Cookie") == 0)
      cookies += (cookies.empty() ? "" : "; ") + value.substr(0, value.find(';'));
  return cookies;
}

// False when another one is under way, which the request hears.
bool mayStart(const RequestRef& request, bool busy, const char* refusal) {
  if (busy) Manager::SafeCallback(request, false, refusal);
  return request && !busy;
}

}  // namespace

RequestRef Request::Create(const std::string& url, const std::string& memo, const std::string& cookie,
                           UploadEndEvent end) {
  auto request = std::make_shared<Request>();
  // The Manager's values are copied now; changing them later doesn't touch this request.
  request->url = url.empty() ? Manager::uploadURL : url;
  request->memo = memo.empty() ? Manager::memo : memo;
  request->cookie = cookie;
  request->endCallback.add(std::move(end));
  return request;
}

std::string Manager::KeyToFieldValue(std::string_view key, const Request& request) {
  auto* field = std::ranges::find(kFields, key, [](auto& field) { return std::string_view(field.key); });
  // Keys are compared with case, and one that isn't in kFields throws rather than giving an empty
  // text.
  if (field == std::end(kFields)) throw std::invalid_argument("[case " + std::string(key) + "] not defined.");
  return field->value(request);
}

WWWForm Manager::CreateWWWForm(const platform::Bitmap& image, const Request& request) {
  return CreateWWWForm(image.encode(), request);
}

WWWForm Manager::CreateWWWForm(std::span<const std::uint8_t> png, const Request& request) {
  std::string boundary = makeBoundary(), body;
  // Begins a part: the boundary after two dashes, the part's headers, then the empty line that
  // divides them from the content.
  auto open = [&](const std::string& name, const char* more) {
    body += "--" + boundary + "\r\nContent-Disposition: form-data; name=\"" + name + "\"" + more + "\r\n\r\n";
  };
  open("Capture", "; filename=\"capture.png\"\r\nContent-Type: image/png");
  body.append(reinterpret_cast<const char*>(png.data()), png.size()).append("\r\n");
  for (auto& field : kFields) {
    open(field.key, "");
    body.append(field.value(request)).append("\r\n");
  }
  body += "--" + boundary + "--\r\n";
  return {{{"Content-Type", "multipart/form-data; boundary=" + boundary}}, std::move(body)};
}

HttpClient::Headers Manager::CreateWWWHeaders(HttpClient::Headers form, const HttpClient::Headers& others) {
  // Replaces a header of the same name, whatever its case, so the last one set wins: a
  // "user-agent" in others takes the place of uploadUserAgent.
  auto set = [&](const auto& header) {
    std::erase_if(form,
                  [&](auto& old) { return ::strcasecmp(old.first.c_str(), header.first.c_str()) == 0; });
    form.push_back(header);
  };
  if (!uploadUserAgent.empty()) set(std::pair(std::string("User-Agent"), uploadUserAgent));
  for (auto& header : others) set(header);
  return form;
}

void Manager::SafeCallback(const RequestRef& request, bool success, const std::string& message,
                           const std::string& cookie) {
  if (request) request->endCallback(success, message, cookie);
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

// Keeps its count between calls. The fifth strong reading in a row gives true and starts the count
// anew; after four strong ones a weak one sets it back to 0. While a token request, a capture or
// an upload runs, the count is dropped and onTriggerFunc isn't asked.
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
  // The callback holds shared copies of this and of reply, so an answer that comes after the
  // routine has gone still finds them.
  auto ended = std::make_shared<bool>(false);
  auto ticket = HttpClient::send(std::move(*what), {this, [reply, ended](auto& answer) {
                                                      *reply = std::move(answer);
                                                      *ended = true;
                                                    }});
  while (!*ended && platform::Clock::real() - start <= limit) co_yield Wait{};
  // An answer that came during the last wait counts, even if the limit has passed by then.
  if (*ended) co_return;
  HttpClient::abort(ticket);
  reply->error = late;
}

// The parameters are values, not references, because the coroutine goes on after the Start method
// has returned.
platform::Routine Manager::upload(RequestRef request, Image image) {
  if (!image || (image->width == 0 && image->height == 0)) {
    // Comes before isUploading is set, so the flag needs no clearing. capture passes a null image
    // when the window gave no picture.
    request->endCallback(false, ErrorMessage::ImageInvalid, {});
    co_return;
  }
  isUploading = true;
  auto reply = std::make_shared<HttpClient::Reply>();
  std::shared_ptr<HttpClient::Request> post;
  // An exception that left here would leave isUploading set, and each later StartUpload would be
  // refused. Caught, it goes to the callback as an error, and nothing is sent.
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
  // Cleared after the callback, so a StartUpload from within the callback is refused.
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
  // On success the body is the token; the cookies go along, for the upload to send back.
  request->endCallback(reply->ok(), reply->ok() ? reply->body : reply->error, cookiesOf(*reply));
  isGettingToken = false;
}

platform::Routine Manager::capture(RequestRef tokenRequest, RequestRef uploadRequest) {
  isCapturing = true;
  // Waits until the frame is finished, so that the picture shows all of it.
  co_yield Wait{.frameEnd = true};
  Image image;
  if (auto picture = platform::Window::picture())
    image = std::make_shared<const platform::Bitmap>(std::move(*picture));

  if (tokenRequest) {
    // A failed token request thus leaves the cookie empty, not that of an earlier one; the upload
    // goes out all the same.
    uploadRequest->cookie.clear();
    int listener = tokenRequest->endCallback.add(
        UploadEndEvent::always([uploadRequest](bool success, auto& text, auto& cookie) {
          if (success) token = text, uploadRequest->cookie = cookie;
        }));
    auto asked = startRoutine(requestToken(tokenRequest));
    co_yield Wait{.routine = asked};
    // Else a token request used again would go on writing into this upload's request.
    tokenRequest->endCallback.remove(listener);
  }
  // Must follow the token request, as the form reads token when upload builds the post.
  auto sent = startRoutine(upload(uploadRequest, image));
  co_yield Wait{.routine = sent};
  isCapturing = false;
}

}  // namespace QRVFW::DevCap
