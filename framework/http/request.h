#pragma once

#include <memory>
#include <string>

#include "framework/http/connection.h"
#include "framework/http/response.h"
#include "platform/core/callback.h"

namespace QRVFW::Http {

// One question to the game server. It waits in its queue, is sent when its turn comes, and tells its owner
// how it ended. After a failure it holds the queue until the owner calls Retry or Exit.
//
// endpoint.h tells how one is declared. It is queued when it is made, and sent at the next frame at the
// earliest, so callbacks added in the same call are always in time.
class Request {
 public:
  enum class Phase : std::int32_t {
    Begin,
    Check,
    Wait,
    ReqStart,
    ReqWait,
    ReqFinished,
    ResSuccess,
    ResError,
    InternetUnavailable,
    ClientError,
    Timeout,
    Pause,
    Exit,
  };
  static constexpr float DEFAULT_TIMEOUT_TIMER = 15;
  static constexpr const char* DEFAULT_QUEUE_NAME = "sim";

  platform::Event<const std::shared_ptr<Response>&> onSuccess;
  platform::Event<int, const std::string&> onError;  // the server's result code and message
  platform::Event<Request&> onFinished;              // the last one, in every case
  platform::Event<Request&> onUnavailable;           // no network
  platform::Event<Request&> onClientError;           // no reply, or none that can be read
  platform::Event<Request&> onTimeout;
  platform::Event<Request&> onAbort;

  // Sends it again, with the same counter: the server answers a repetition with the reply that it kept.
  void Retry();
  void Exit() { phase_ = Phase::Exit; }
  void Abort();
  // As it was when it was made, with a new counter and without listeners.
  void Clear();

  bool IsAccessing() const { return isAccessing_; }
  const std::shared_ptr<Response>& JsonResult() const { return jsonResult_; }
  int Counter() const { return counter_; }  // attempts
  const std::string& Url() const { return url_; }
  const std::string& RequestQueueName() const { return queueName_; }
  std::int32_t ResCode() const { return jsonResult_ ? jsonResult_->res_code : 0; }
  std::string ErrMsg() const { return jsonResult_ ? jsonResult_->msg : std::string(); }
  Phase phase() const { return phase_; }

  // Seconds that every request waits before it is sent. The reply before said so.
  static inline float waitTime = 0;

  virtual ~Request();

 protected:
  // Adds its fields to the exchange.
  virtual void SetupField(Connection& connection) = 0;
  // An empty reply of its class, which then reads itself.
  virtual std::shared_ptr<Response> MakeResponse() = 0;

  std::string url_, queueName_ = DEFAULT_QUEUE_NAME, server_, encryptKey_, userAgent_;
  float timeoutTime_ = DEFAULT_TIMEOUT_TIMER;
  bool isPostMethod_ = false;

 private:
  friend class Manager;
  // One step a frame.
  void Execute();
  void check();
  void send();
  void readReply();
  void pauseAfter(Phase reached, platform::Event<Request&>& event);
  void pause();
  void end();
  void forgetListeners();

  Phase phase_ = Phase::Begin;
  bool isAccessing_ = false, keepAlive_ = true, ended_ = false;
  float accessTimer_ = 0, waitTimer_ = 0;
  int counter_ = 0;
  std::string tm_;
  std::unique_ptr<Connection> connection_;
  std::shared_ptr<Response> jsonResult_;
};

}  // namespace QRVFW::Http
