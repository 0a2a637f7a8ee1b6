/*
 * Drives one request as a state machine that Execute moves on step by step. The usual path is
 * check, a wait if waitTime asks for one, send, ReqWait until the connection is no longer busy,
 * and readReply a step later. A failure goes through pauseAfter and rests in Pause until Retry or
 * Exit changes the phase. Success, Exit and Abort lead to end, which lets the queue go on.
 */
#include "framework/http/request.h"

#include "framework/http/manager.h"
#include "platform/core/clock.h"

namespace QRVFW::Http {

Request::~Request() = default;

void Request::Retry() {
  // Check and not Begin, which would set the count of attempts back to zero. tm_ stays too, so
  // send repeats the same _tm_.
  phase_ = Phase::Check;
  keepAlive_ = false;
}

void Request::Abort() {
  isAccessing_ = false;
  connection_.reset();
  // This only sets the phase; end, and with it onFinished, follows when Execute or pause next sees
  // Exit.
  phase_ = Phase::Exit;
  onAbort(*this);
}

void Request::Clear() {
  connection_.reset();
  jsonResult_.reset();
  phase_ = Phase::Begin;
  isAccessing_ = ended_ = false;
  accessTimer_ = waitTimer_ = 0;
  tm_ = Manager::nextCounter();
  forgetListeners();
}

void Request::Execute() {
  float seconds = platform::Clock::unscaledDelta();
  accessTimer_ += seconds;
  switch (phase_) {
    case Phase::Begin:
      counter_ = 0;
      keepAlive_ = true;
      return check();
    case Phase::Check: return check();
    case Phase::Wait:
      waitTimer_ += seconds;
      if (waitTimer_ >= waitTime) send();
      return;
    case Phase::ReqWait:
      if (accessTimer_ >= timeoutTime_) return pauseAfter(Phase::Timeout, onTimeout);
      if (!platform::HttpClient::reachable(server_))
        return pauseAfter(Phase::InternetUnavailable, onUnavailable);
      if (connection_->IsBusy()) return;
      phase_ = Phase::ReqFinished;
      return platform::Outside::post(
          [work = platform::Outside::Work()] {});  // so that the next frame comes early
    case Phase::ReqFinished: return readReply();
    case Phase::Exit: return end();
    default: return;  // paused
  }
}

void Request::check() {
  phase_ = Phase::Check;
  ++counter_;
  if (!platform::HttpClient::reachable(server_)) return pauseAfter(Phase::InternetUnavailable, onUnavailable);
  isAccessing_ = true;
  if (waitTime <= 0) return send();
  waitTimer_ = 0;
  phase_ = Phase::Wait;
}

void Request::send() {
  phase_ = Phase::ReqStart;
  connection_ = std::make_unique<Connection>();
  SetupField(*connection_);
  connection_->AddField("_tm_", tm_);
  connection_->UserAgent = userAgent_;
  connection_->EncryptKey = encryptKey_;
  connection_->IsPostMethod = isPostMethod_;
  connection_->Request(server_ + (server_.ends_with('/') ? "" : "/") + url_, keepAlive_);
  // Time spent waiting before this does not count towards the timeout.
  accessTimer_ = 0;
  phase_ = Phase::ReqWait;
}

void Request::readReply() {
  std::unique_ptr<Connection> ended = std::move(connection_);
  if (ended->IsError()) return pauseAfter(Phase::ClientError, onClientError);
  auto reply = MakeResponse();
  bool whole = false;
  try {
    Common::Json::Reader reader(ended->Bytes());
    whole = reply->read(reader);
  } catch (...) {
    platform::Log::exception("the reply of " + url_);
  }
  if (!whole) return pauseAfter(Phase::ClientError, onClientError);

  // Kept before the callbacks run, so that they can already ask for JsonResult, ResCode and
  // ErrMsg.
  jsonResult_ = reply;
  if (reply->res_code == 0) {
    phase_ = Phase::ResSuccess;
    onSuccess(jsonResult_);
    return end();
  }
  phase_ = Phase::ResError;
  onError(reply->res_code, reply->msg);
  // Without a queue nothing is held up, so an error ends the request here; otherwise it pauses for
  // its owner.
  if (queueName_.empty()) return end();
  pause();
}

void Request::pauseAfter(Phase reached, platform::Event<Request&>& event) {
  // The phase is set before the event: a Retry or Exit inside the callback overwrites it, and
  // pause then respects that choice.
  phase_ = reached;
  connection_.reset();
  event(*this);
  pause();
}

// The owner may have decided already, inside the callback.
void Request::pause() {
  if (phase_ == Phase::Exit) return end();
  if (phase_ != Phase::Check) phase_ = Phase::Pause;
}

void Request::end() {
  phase_ = Phase::Exit;
  ended_ = true;
  isAccessing_ = false;
  connection_.reset();
  // The owner hears of the end before the next request of the queue starts. The listeners go last,
  // as clearing them earlier would leave onFinished with nobody to tell.
  onFinished(*this);
  Manager::Remove(*this);
  forgetListeners();
}

// They often hold the request that holds them.
void Request::forgetListeners() {
  onSuccess.clear(), onError.clear(), onFinished.clear(), onUnavailable.clear();
  onClientError.clear(), onTimeout.clear(), onAbort.clear();
}

}  // namespace QRVFW::Http
