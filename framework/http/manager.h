#pragma once

#include <deque>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "framework/core/singleton.h"
#include "framework/core/verbose.h"
#include "framework/http/request.h"

namespace QRVFW::Http {

struct Verbose : Common::Verbose<Verbose> {};

// Sends the requests, one after the other in the order of their making, and steps the one that is under way.
class Manager : public Common::Singleton<Manager> {
 public:
  // Base addresses by server name: "root" for the first question of all, "sim" for everything else.
  static void SetServerRoot(const std::string& name, std::string url) { serverRoot()[name] = std::move(url); }
  static void SetUserAgent(const std::string& name, std::string agent) {
    userAgent()[name] = std::move(agent);
  }
  static const std::string& ServerRoot(const std::string& name) { return serverRoot()[name]; }
  static const std::string& UserAgent(const std::string& name) { return userAgent()[name]; }

  // What the fields are scrambled with: before the login, and after it.
  static inline std::string DefaultEncryptKey, AccountEncryptKey, SessionID;

  static void Add(std::shared_ptr<Request> request);
  static void Abort(Request& request) { request.Abort(); }
  // Drops what waits and aborts what is under way.
  static void Clear();
  // Nothing is queued or under way.
  static bool IsIdle();

  void update() override { Step(); }
  // One step of everything that is under way.
  static void Step();

 protected:
  void OnSingletonAwake() override { Verbose::Enabled = true; }

 private:
  friend class Request;
  static std::map<std::string, std::string>& serverRoot();
  static std::map<std::string, std::string>& userAgent();
  static std::string nextCounter();
  // A finished request makes room for the next one of its queue.
  static void Remove(Request& request);
};

}  // namespace QRVFW::Http
