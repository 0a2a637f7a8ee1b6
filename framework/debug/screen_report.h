#pragma once

#include <functional>
#include <memory>
#include <span>
#include <string>

#include "framework/core/singleton.h"
#include "platform/core/callback.h"
#include "platform/net/http_client.h"
#include "platform/render/bitmap.h"

// A tester's report: a picture of the screen, sent to the page that collects them together with the build,
// the device and the player. It is switched off.
namespace QRVFW::DevCap {

// Hears whether it worked, the reply or what went wrong, and the cookie that came with a token.
using UploadEndEvent = platform::Callback<bool, const std::string&, const std::string&>;

struct Request {
  // Without an address or a memo it takes those of the manager.
  static std::shared_ptr<Request> Create(const std::string& url, const std::string& memo = {},
                                         const std::string& cookie = {}, UploadEndEvent end = {});
  std::string url, memo, cookie;
  platform::Event<bool, const std::string&, const std::string&> endCallback;
};
using RequestRef = std::shared_ptr<Request>;

struct ErrorMessage {
  static constexpr const char* UploadTimeOut = "[DevCap]Image uploading was timeout.";
  static constexpr const char* RequestTokenTimeOut = "[DevCap]Token request was timeout.";
  static constexpr const char* ImageInvalid = "[DevCap]Requested image is null or empty.";
  static constexpr const char* UploadingNow = "[DevCap]Tool is uploading other image now.";
  static constexpr const char* RequestingTokenNow =
      "[DevCap]Tool is requesting a token to upload other image now.";
  static constexpr const char* CapturingNow = "[DevCap]Tool is capturing other image now.";
  static constexpr const char* ExceptionOccured = "[DevCap]Exception occured in creating www.";
};

// A web form, as it is sent.
struct WWWForm {
  platform::HttpClient::Headers headers;
  std::string body;
};

class Manager final : public Common::Singleton<Manager> {
 public:
  using Image = std::shared_ptr<const platform::Bitmap>;

  // While it is off, a manager goes as soon as it wakes, and nothing is ever sent.
  static inline bool DevCapEnable = false;

  // ---- where to, and how long that may take in seconds
  static inline std::string uploadURL, uploadUserAgent;
  static inline float requestTokenLimitTime = 5, uploadLimitTime = 10;
  static inline bool requireToken = true;  // the page wants to see its token, cookie and address again
  static inline std::string token;         // the last one

  // ---- what a report tells
  static inline std::string productName, clientVersion, serverVersion, clientRevision, serverRevision;
  static inline std::string userName, serverURL, assetBundleURL, memo;
  static inline int userID = 0;
  static inline bool isAssetBundle = false;

  static inline std::function<bool()> onTriggerFunc;  // asks for a picture, besides a shake

  static void UploadRequest(const RequestRef& request, Image image) {
    if (auto manager = Instance()) manager->StartUpload(request, std::move(image));
  }
  static void TokenRequest(const RequestRef& request) {
    if (auto manager = Instance()) manager->StartRequestToken(request);
  }

  // One of each kind at a time; another one is refused.
  void StartUpload(const RequestRef& request, Image image);
  void StartRequestToken(const RequestRef& request);
  void StartCaptureAndUpload(const RequestRef& request);
  // Goes on without a new token when none comes.
  void StartCaptureAndUploadWithToken(const RequestRef& tokenRequest, const RequestRef& uploadRequest);

  // ---- what is sent

  static WWWForm CreateWWWForm(const platform::Bitmap& image, const Request& request);
  static WWWForm CreateWWWForm(std::span<const std::uint8_t> png, const Request& request);
  // Throws when no field has that key.
  static std::string KeyToFieldValue(std::string_view key, const Request& request);
  // Those of the form with the user agent and the others, which replace what has the same name.
  static platform::HttpClient::Headers CreateWWWHeaders(platform::HttpClient::Headers form,
                                                        const platform::HttpClient::Headers& others);
  // Also without a request.
  static void SafeCallback(const RequestRef& request, bool success, const std::string& message,
                           const std::string& cookie = {});

  // To be asked once a frame. The device has been shaken for five frames, or `onTriggerFunc` wants it.
  bool IsCaptureTriggerOn();

 protected:
  void OnSingletonAwake() override {
    if (!DevCapEnable) remove();
  }

 private:
  using ReplyRef = std::shared_ptr<platform::HttpClient::Reply>;
  // Ends with an answer or with an error.
  platform::Routine ask(std::shared_ptr<platform::HttpClient::Request> what, float limit, const char* late,
                        ReplyRef reply);
  platform::Routine upload(RequestRef request, Image image);
  platform::Routine requestToken(RequestRef request);
  platform::Routine capture(RequestRef tokenRequest, RequestRef uploadRequest);

  bool isGettingToken = false, isCapturing = false, isUploading = false;
  int shakeFrameCount = 0;
};

}  // namespace QRVFW::DevCap
