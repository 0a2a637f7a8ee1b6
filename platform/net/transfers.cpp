/*
 * Keeps the main thread's side of the exchanges: a map from ticket to handlers, which an entry
 * leaves when it ends or is aborted. start() hands the exchange to the network thread, whose posts
 * come back through deliver(). That takes what has come under the lock and calls the handlers
 * without it. A ticket that is no longer in the map is ignored, so a post from before an abort
 * does nothing.
 */
#include "platform/net/transfers.h"

#include "platform/net/exchange.h"
#include "platform/net/network_thread.h"
#include "platform/net/trust.h"

namespace platform {
namespace {

struct Active {
  std::shared_ptr<Exchange> exchange;
  Transfers::Handlers handlers;
  bool toldLength = false;
  Outside::Work work = {};
};

std::map<Transfers::Ticket, std::shared_ptr<Active>>& all() {
  static std::map<Transfers::Ticket, std::shared_ptr<Active>> all;
  return all;
}

// False when the receiver wants no more.
bool handOn(Active& active, std::string_view chunk) {
  Exchange& exchange = *active.exchange;
  try {
    if (!active.toldLength && exchange.length >= 0) {
      active.toldLength = true;
      if (active.handlers.length) active.handlers.length(exchange.length);
    }
    // The length handler may just have aborted the exchange; then the chunk is dropped, and
    // deliver() sees the abort itself.
    return exchange.aborted || chunk.empty() || active.handlers.receive(chunk);
  } catch (...) {
    // An exception counts as a refusal, so the transfer is stopped as if the receiver had returned
    // false.
    Log::exception("the receiver of a download");
    return false;
  }
}

void reset() {
  while (!all().empty()) Transfers::abort(all().begin()->first);
  NetworkThread::end();
}
const bool kReset = (Loop::atReset(reset), true);

}  // namespace

std::shared_ptr<const Exchange> Transfers::start(HttpClient::Request request, Handlers handlers) {
  static Ticket last = 0;
  auto exchange = std::make_shared<Exchange>();
  exchange->ticket = ++last;
  exchange->request = std::move(request);
  exchange->trusted = trustedAuthorities();
  exchange->streams = static_cast<bool>(handlers.receive);
  all().emplace(last, std::make_shared<Active>(exchange, std::move(handlers)));
  NetworkThread::get().start(exchange);
  return exchange;
}

void Transfers::abort(Ticket ticket) {
  auto found = all().find(ticket);
  if (found == all().end()) return;
  auto active = std::move(found->second);  // what ends with it may abort others
  all().erase(found);
  active->exchange->aborted = true;
  NetworkThread::get().look();
}

void Transfers::deliver(Ticket ticket) {
  auto found = all().find(ticket);
  if (found == all().end()) return;
  auto active = found->second;  // a handler may abort it
  Exchange& exchange = *active->exchange;
  std::string chunk;
  bool ended = false, waited = false;
  {
    std::lock_guard lock(exchange.mutex);
    exchange.reported = false;
    ended = exchange.ended;
    waited = std::exchange(exchange.waits, false);
    if (exchange.streams) chunk.swap(exchange.reply.body);
  }
  // The body was taken above, so there is room again and the network thread can resume.
  if (waited) NetworkThread::get().look();
  if (exchange.streams) {
    bool goesOn = handOn(*active, chunk);
    if (exchange.aborted) return;
    if (!goesOn) {
      // Out of the map before `ended` runs, so a later post finds nothing and `ended` isn't called
      // twice.
      abort(ticket);
      HttpClient::Reply stopped{.error = "stopped by its receiver"};
      active->handlers.ended(stopped);
      return;
    }
  }
  if (!ended) return;
  all().erase(ticket);
  active->handlers.ended(exchange.reply);
}

}  // namespace platform
