#pragma once

#include <memory>
#include <string>

namespace platform {

// One outside service behind its interface. The stand-in that this build brings along serves until another
// one is set; tests set their own.
template <class Interface>
class Service {
 public:
  static Interface& get() {
    if (!slot()) slot() = Interface::standIn();
    return *slot();
  }
  static void set(std::unique_ptr<Interface> service) { slot() = std::move(service); }

 private:
  static std::unique_ptr<Interface>& slot() {
    static std::unique_ptr<Interface> service;
    return service;
  }
};

// Services answer by calling a named operation of a named object with one text, at the start of a frame.
void reportTo(std::string object, std::string operation, std::string text = {});

}  // namespace platform
