/*
 * Keeps requests in named queues and moves those under way on with each Step. Add puts a request
 * at the end of its queue and starts it only when it is alone there; one without a queue name
 * starts at once. A request that ends calls Remove, which starts the next, so the front of a queue
 * is the one that is also in executing.
 */
#include "framework/http/manager.h"

#include <ctime>

#include "platform/core/loop.h"

KNOWN(QRVFW::Http::Manager)

namespace QRVFW::Http {
namespace {

using RequestRef = std::shared_ptr<Request>;
// Never destroyed: a request under way ends its exchange, which needs what is gone by then.
auto& executing = *new std::vector<RequestRef>;
auto& queues = *new std::map<std::string, std::deque<RequestRef>>;

void reset() {
  Request::waitTime = 0;
  // Both lists are emptied before anything is cleared, since Clear lets go of listeners and
  // whatever they hold.
  auto dropped = std::exchange(executing, {});
  for (auto& [name, queue] : std::exchange(queues, {}))
    dropped.insert(dropped.end(), queue.begin(), queue.end());
  for (auto& request : dropped) request->Clear();
}
const bool kReset = (platform::Loop::atReset(reset), true);

void execute(const RequestRef& request) {
  if (std::ranges::find(executing, request) == executing.end()) executing.push_back(request);
}

}  // namespace

std::map<std::string, std::string>& Manager::serverRoot() {
  static std::map<std::string, std::string> table;
  return table;
}
std::map<std::string, std::string>& Manager::userAgent() {
  static std::map<std::string, std::string> table;
  return table;
}

std::string Manager::nextCounter() {
  static std::int64_t counter = std::time(nullptr);
  return std::to_string(counter++);
}

void Manager::Add(RequestRef request) {
  request->tm_ = nextCounter();
  if (request->RequestQueueName().empty()) return execute(request);
  auto& queue = queues[request->RequestQueueName()];
  queue.push_back(request);
  if (queue.size() == 1) execute(request);
}

void Manager::Remove(Request& request) {
  auto& queue = queues[request.RequestQueueName()];
  if (queue.empty() || queue.front().get() != &request) return;
  queue.pop_front();
  if (!queue.empty()) execute(queue.front());
}

void Manager::Step() {
  // One that joins during the pass takes its first step in it.
  for (std::size_t i = 0; i < executing.size(); ++i) {
    // A copy, because a callback may add a request and so move the vector's elements.
    RequestRef request = executing[i];
    try {
      request->Execute();
    } catch (...) {
      platform::Log::exception("the request " + request->Url());
      request->pauseAfter(Request::Phase::ClientError, request->onClientError);
    }
  }
  // Only after the pass, so that the index stays right while it runs.
  std::erase_if(executing, [](const RequestRef& request) { return request->ended_; });
}

void Manager::Clear() {
  std::vector<RequestRef> dropped;
  for (auto& [name, queue] : queues) {
    // The front stays: it is under way, and Remove must find it there when it ends. Those behind
    // it are cleared without a call to their owners.
    if (queue.size() < 2) continue;
    dropped.insert(dropped.end(), queue.begin() + 1, queue.end());
    queue.resize(1);
  }
  for (auto& request : dropped) request->Clear();
  // Over a copy, since onAbort may add requests.
  for (auto& request : std::vector(executing)) request->Abort();
}

bool Manager::IsIdle() { return executing.empty(); }

}  // namespace QRVFW::Http
