/*
 * Moves the bytes of the exchanges with libcurl's multi interface on one background thread.
 * start() queues an exchange under a lock and wakes the thread; a turn of run() opens the new
 * ones, drops the aborted, resumes the paused, lets libcurl work and closes what has ended. Body
 * and result go into the exchange under its mutex, and its ticket is posted to the main thread,
 * where Transfers::deliver takes them. Between construction and destruction other threads touch
 * the multi handle only through curl_multi_wakeup, which allows that.
 */
#include "platform/net/network_thread.h"

#include <openssl/ssl.h>
#include <signal.h>
#include <strings.h>

#include "platform/net/address.h"
#include "platform/net/transfers.h"

namespace platform {
namespace {

// A download waits while the main thread is this far behind.
constexpr std::size_t kMostWaiting = 4 << 20;

// The exchange's lock is held.
void report(Exchange& exchange) {
  // One post at a time: deliver() resets the flag under the same lock when it takes the bytes. Ten
  // chunks between two frames make one post, and a chunk after that makes a new one.
  if (std::exchange(exchange.reported, true)) return;
  Outside::post([ticket = exchange.ticket] { Transfers::deliver(ticket); });
}

// The error and `ended` change under one lock, so the main thread can't see the end without its
// reason. An empty error means success.
void finish(Exchange& exchange, std::string error) {
  std::lock_guard lock(exchange.mutex);
  exchange.reply.error = std::move(error);
  exchange.ended = true;
  report(exchange);
}

// A CR or LF would begin another header line, and a zero byte would cut the text short where it is
// passed on as a C string.
bool breaksLine(std::string_view text) {
  return std::ranges::any_of(text, [](char c) { return c == '\r' || c == '\n' || c == '\0'; });
}

CURLcode trustOnly(CURL*, void* context, void* authorities) {
  // Replaces the context's store. "set1" takes a reference of its own, so the context can free it
  // without touching the one that the exchange holds.
  SSL_CTX_set1_cert_store(static_cast<SSL_CTX*>(context), static_cast<X509_STORE*>(authorities));
  return CURLE_OK;
}

std::size_t receiveHeader(char* text, std::size_t, std::size_t size, void* data) {
  // Written without the lock: the reply is handed on only after finish() has set `ended` under it.
  HttpClient::Headers& headers = static_cast<Exchange*>(data)->reply.headers;
  std::string_view line(text, size);
  std::size_t colon = line.find(':');
  if (line.starts_with("HTTP/")) {
    headers.clear();  // those before belonged to a redirection
  } else if (colon != line.npos) {
    auto trimmed = [](std::string_view text) {
      // For " b\r\n" the start is 1 and the length 1, which leaves "b". When there is nothing but
      // blanks, the start is the size and the length wraps round to a huge number, which substr
      // cuts to an empty text.
      std::size_t start = std::min(text.find_first_not_of(" \t\r\n"), text.size());
      return std::string(text.substr(start, text.find_last_not_of(" \t\r\n") + 1 - start));
    };
    headers.emplace_back(trimmed(line.substr(0, colon)), trimmed(line.substr(colon + 1)));
  }
  // Any other number would make libcurl give up the transfer.
  return size;
}

}  // namespace

// The library's side of one exchange. libcurl keeps its address as callback data, so it lives
// behind a unique_ptr and isn't copied. Once added to the multi handle, it has to be removed from
// there before it is destroyed.
struct NetworkThread::Running {
  std::shared_ptr<Exchange> exchange;
  CURL* handle = curl_easy_init();
  curl_slist* headers = nullptr;
  bool paused = false;

  explicit Running(std::shared_ptr<Exchange> exchange) : exchange(std::move(exchange)) {}
  Running(const Running&) = delete;
  ~Running() {
    // The handle points at the header list without owning it, so the handle goes first.
    curl_easy_cleanup(handle);
    curl_slist_free_all(headers);
  }

  // Stays -1 when the server tells no length, as with a chunked reply; handOn() then leaves out
  // the length call.
  void readLength() {
    curl_off_t length = -1;
    curl_easy_getinfo(handle, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
    exchange->length = length;
  }
  static std::size_t receiveBody(char* bytes, std::size_t, std::size_t size, void* data) {
    Running& running = *static_cast<Running*>(data);
    Exchange& exchange = *running.exchange;
    // Before the first report, so that the main thread knows the length when it gets the first
    // chunk.
    if (exchange.received == 0) running.readLength();
    std::lock_guard lock(exchange.mutex);
    // Looked at before the chunk is added, so the body can pass the limit by one chunk. Only
    // streams pause: a body that is collected whole isn't taken before the end, and its transfer
    // would wait for good.
    if (exchange.streams && exchange.reply.body.size() >= kMostWaiting) {
      exchange.waits = running.paused = true;
      // libcurl keeps this chunk and brings it again after the pause, so it must not be appended
      // now. deliver() clears `waits`, while `paused` belongs to this thread; goOn() compares the
      // two.
      return CURL_WRITEFUNC_PAUSE;
    }
    exchange.reply.body.append(bytes, size);
    exchange.received += static_cast<std::int64_t>(size);
    if (exchange.streams) report(exchange);
    return size;
  }
};

std::unique_ptr<NetworkThread>& NetworkThread::only() {
  // The libraries start before it, and so end after it.
  static std::unique_ptr<NetworkThread> thread = (curl_global_init(CURL_GLOBAL_DEFAULT), nullptr);
  return thread;
}
NetworkThread& NetworkThread::get() {
  if (!only()) only().reset(new NetworkThread);
  return *only();
}
void NetworkThread::end() { only().reset(); }

NetworkThread::NetworkThread() {
  multi_ = curl_multi_init();
  share_ = curl_share_init();  // one thread uses it, so it needs no locks
  curl_share_setopt(share_, CURLSHOPT_SHARE, CURL_LOCK_DATA_COOKIE);
  // Started last, because run() uses both handles at once.
  thread_ = std::thread([this] { run(); });
}

NetworkThread::~NetworkThread() {
  // Set before the wake-up, or the thread could look at the old value and go back to sleep. The
  // handles are cleaned up only after the join, when run() has let go of its transfers.
  ends_ = true;
  look();
  thread_.join();
  curl_multi_cleanup(multi_);
  curl_share_cleanup(share_);
}

void NetworkThread::start(std::shared_ptr<Exchange> exchange) {
  std::lock_guard lock(mutex_);
  starting_.push_back(std::move(exchange));
  look();
}

void NetworkThread::clearCookies() {
  clearsCookies_ = true;
  look();
}

void NetworkThread::run() {
  // A connection that a server has closed is a failure of that exchange, not a signal that ends the program.
  sigset_t pipe;
  sigemptyset(&pipe);
  sigaddset(&pipe, SIGPIPE);
  pthread_sigmask(SIG_BLOCK, &pipe, nullptr);

  while (!ends_) {
    std::vector<std::shared_ptr<Exchange>> starting;
    {
      std::lock_guard lock(mutex_);
      // Swapped out, so that the main thread waits for no more than this and not for the opening.
      starting.swap(starting_);
    }
    // After the look at the new ones: those sent after the clearing mustn't get the old cookies.
    if (clearsCookies_.exchange(false)) forgetCookies();
    for (auto& exchange : starting) open(std::move(exchange));
    // An exchange aborted while it was queued leaves here as well, before libcurl has sent any of
    // it.
    closeAborted();
    goOn();
    int count = 0;
    curl_multi_perform(multi_, &count);
    closeEnded();
    // Sleeps until a socket or timer is due or someone calls look(). A wake-up that comes during
    // the work above isn't lost: it makes this return at once.
    curl_multi_poll(multi_, nullptr, 0, 60'000, nullptr);
  }
  for (auto& running : running_) curl_multi_remove_handle(multi_, running->handle);
  running_.clear();
}

void NetworkThread::open(std::shared_ptr<Exchange> exchange) {
  const HttpClient::Request& request = exchange->request;
  auto running = std::make_unique<Running>(exchange);
  CURL* handle = running->handle;
  bool bringsCookies = false;
  for (auto& [name, value] : request.headers) {
    if (breaksLine(name) || breaksLine(value)) return finish(*exchange, "a header holds a line break");
    bringsCookies |= ::strcasecmp(name.c_str(), "Cookie") == 0;
    // libcurl takes "Name:" without a value as a wish to leave the header out; "Name;" sends it
    // empty.
    std::string line = value.empty() ? name + ';' : name + ": " + value;
    running->headers = curl_slist_append(running->headers, line.c_str());
  }
  if (!request.keepAlive) {
    running->headers = curl_slist_append(running->headers, "Connection: close");
    curl_easy_setopt(handle, CURLOPT_FRESH_CONNECT, 1L);
    curl_easy_setopt(handle, CURLOPT_FORBID_REUSE, 1L);
  }
  std::string url = secureAddress(request.url);
  curl_easy_setopt(handle, CURLOPT_URL, url.c_str());
  curl_easy_setopt(handle, CURLOPT_HTTPHEADER, running->headers);
  if (request.body) {
    // The body isn't copied; the exchange owns it and outlives the handle. With its size given,
    // zero bytes in it don't end it.
    curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body->size()));
    curl_easy_setopt(handle, CURLOPT_POSTFIELDS, request.body->c_str());
  }
  // Rounded up, because 0 means no limit: 0.0004 seconds become 1 ms and not 0.
  curl_easy_setopt(handle, CURLOPT_TIMEOUT_MS, static_cast<long>(std::ceil(request.timeout * 1000)));
  if (isLoopback(url)) curl_easy_setopt(handle, CURLOPT_PROXY, "");

  curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "https");
  // A redirection to a plain address thus ends in an error instead of a request in the clear.
  curl_easy_setopt(handle, CURLOPT_REDIR_PROTOCOLS_STR, "https");
  curl_easy_setopt(handle, CURLOPT_FOLLOWLOCATION, 1L);
  curl_easy_setopt(handle, CURLOPT_MAXREDIRS, 10L);
  curl_easy_setopt(handle, CURLOPT_FAILONERROR, 1L);
  curl_easy_setopt(handle, CURLOPT_HTTP_VERSION, CURL_HTTP_VERSION_1_1);
  curl_easy_setopt(handle, CURLOPT_SSLVERSION, CURL_SSLVERSION_TLSv1_2);
  // The authorities are read once for all, not for each connection; what the library keeps by itself would go
  // on with those of the first one.
  curl_easy_setopt(handle, CURLOPT_CA_CACHE_TIMEOUT, 0L);
  // A resumed session skips the check of the certificate, so one made under earlier authorities
  // would still be accepted.
  curl_easy_setopt(handle, CURLOPT_SSL_SESSIONID_CACHE, 0L);
  curl_easy_setopt(handle, CURLOPT_CAINFO, nullptr);
  curl_easy_setopt(handle, CURLOPT_CAPATH, nullptr);
  curl_easy_setopt(handle, CURLOPT_SSL_CTX_FUNCTION, trustOnly);
  curl_easy_setopt(handle, CURLOPT_SSL_CTX_DATA, exchange->trusted.get());

  // A request with a Cookie header of its own neither gets the shared cookies nor adds to them.
  if (!bringsCookies) {
    curl_easy_setopt(handle, CURLOPT_SHARE, share_);
    curl_easy_setopt(handle, CURLOPT_COOKIEFILE, "");  // turns cookies on
  }
  curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
  curl_easy_setopt(handle, CURLOPT_QUICK_EXIT, 1L);  // an abort doesn't wait for the look-up of a name
  curl_easy_setopt(handle, CURLOPT_BUFFERSIZE, 128L << 10);
  curl_easy_setopt(handle, CURLOPT_HEADERFUNCTION, receiveHeader);
  curl_easy_setopt(handle, CURLOPT_HEADERDATA, exchange.get());
  curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, Running::receiveBody);
  curl_easy_setopt(handle, CURLOPT_WRITEDATA, running.get());
  curl_easy_setopt(handle, CURLOPT_PRIVATE, running.get());
  curl_multi_add_handle(multi_, handle);
  running_.push_back(std::move(running));
}

void NetworkThread::closeAborted() {
  std::erase_if(running_, [this](auto& running) {
    if (!running->exchange->aborted) return false;
    curl_multi_remove_handle(multi_, running->handle);
    return true;
  });
}

void NetworkThread::goOn() {
  for (auto& running : running_) {
    if (!running->paused) continue;
    {
      std::lock_guard lock(running->exchange->mutex);
      if (running->exchange->waits) continue;
    }
    // The lock is released and `paused` reset before the transfer goes on: receiveBody() may run
    // inside curl_easy_pause, where it takes the same lock and may set `paused` again.
    running->paused = false;
    curl_easy_pause(running->handle, CURLPAUSE_CONT);  // receives at once, and may pause again
  }
}

void NetworkThread::closeEnded() {
  int left = 0;
  while (CURLMsg* message = curl_multi_info_read(multi_, &left)) {
    if (message->msg != CURLMSG_DONE) continue;
    // Copied out first, since the message is no longer valid once its handle has been removed.
    CURL* handle = message->easy_handle;
    CURLcode result = message->data.result;
    Running* running = nullptr;
    long status = 0;
    curl_easy_getinfo(handle, CURLINFO_PRIVATE, &running);
    curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
    // For a reply without a body, where receiveBody() never ran.
    if (result == CURLE_OK) running->readLength();
    running->exchange->reply.status = static_cast<int>(status);
    // Only general texts: they may go to the log, which addresses must not.
    finish(*running->exchange, result == CURLE_OK                    ? ""
                               : result == CURLE_HTTP_RETURNED_ERROR ? "HTTP status " + std::to_string(status)
                                                                     : curl_easy_strerror(result));
    curl_multi_remove_handle(multi_, handle);
    std::erase_if(running_, [running](auto& each) { return each.get() == running; });
  }
}

void NetworkThread::forgetCookies() {
  CURL* handle = curl_easy_init();
  curl_easy_setopt(handle, CURLOPT_SHARE, share_);
  // The cookies live in the share, so clearing them through a short-lived handle clears them for
  // the other handles too.
  curl_easy_setopt(handle, CURLOPT_COOKIELIST, "ALL");
  curl_easy_cleanup(handle);
}

}  // namespace platform
