/*
 * Wraps one transfer whose handlers fill in the result or pass it to a receiver. The handler for
 * the end holds a bare pointer to this object, which is why the destructor aborts and copying is
 * forbidden.
 */
#include "platform/net/downloader.h"

#include "platform/net/exchange.h"
#include "platform/net/transfers.h"

namespace platform {

Downloader::Downloader(std::string url, std::shared_ptr<DownloadReceiver> receiver) {
  Transfers::Handlers handlers;
  handlers.ended = [this, receiver](HttpClient::Reply& reply) {
    done_ = true;
    error_ = std::move(reply.error);
    bytes_ = std::move(reply.body);
    // Called last, so the receiver already finds the download done.
    if (receiver && error_.empty()) receiver->completeContent();
  };
  if (receiver) {
    handlers.length = [receiver](std::int64_t length) { receiver->receiveContentLength(length); };
    handlers.receive = [receiver](std::string_view chunk) { return receiver->receiveData(chunk); };
  }
  exchange_ = Transfers::start({.url = std::move(url)}, std::move(handlers));
}

void Downloader::abort() { Transfers::abort(exchange_->ticket); }

std::int64_t Downloader::length() const { return std::max<std::int64_t>(exchange_->length, 0); }

float Downloader::progress() const {
  if (done_ && error_.empty()) return 1;
  auto received = static_cast<float>(exchange_->received);
  // Without a known length it comes ever closer to 1.
  return received == 0 ? 0 : received / (length() > 0 ? static_cast<float>(length()) : received + (1 << 20));
}

}  // namespace platform
