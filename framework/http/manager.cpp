#include "framework/http/manager.h"

#include <ctime>

#include "platform/core/loop.h"

KNOWN(QRVFW::Http::Manager)

namespace QRVFW::Http {
namespace {

using RequestRef = std::shared_ptr<Request>;
std::vector<RequestRef> executing;
std::map<std::string, std::deque<RequestRef>> queues;
const bool kReset = (platform::Loop::atReset([] { executing.clear(), queues.clear(), Request::waitTime = 0; }), true);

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

void Manager::Add(RequestRef request) {
  static std::int64_t counter = std::time(nullptr);
  request->tm_ = std::to_string(counter++);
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
    RequestRef request = executing[i];
    try {
      request->Execute();
    } catch (...) {
      platform::Log::exception("the request " + request->Url());
      request->pauseAfter(Request::Phase::ClientError, request->onClientError);
    }
  }
  std::erase_if(executing, [](const RequestRef& request) { return request->ended_; });
}

void Manager::Clear() {
  for (auto& [name, queue] : queues)
    if (queue.size() > 1) queue.resize(1);
  for (auto& request : std::vector(executing)) request->Abort();
}

bool Manager::IsIdle() { return executing.empty(); }

}  // namespace QRVFW::Http
