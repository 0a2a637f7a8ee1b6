#pragma once

#include "platform/core/node.h"

namespace QRVFW::Common {

// The base of every long-lived manager: a component of the boot scene that is reached from anywhere,
//   class Manager : public QRVFW::Common::Singleton<Manager>
//   Manager::Instance()->...
// The first of its class to wake is the instance. A later one goes, with its whole object.
template <class T>
class Singleton : public platform::Component {
 public:
  // None before one has woken, and from the moment it is destroyed.
  static platform::Ref<T> Instance() { return instance_; }

 protected:
  virtual void OnSingletonAwake() {}
  // Instance is already none here.
  virtual void OnSingletonDestroy() {}

 private:
  void awake() final {
    T* self = dynamic_cast<T*>(this);
    if (!self || (instance_ && !instance_->removed() && !instance_->node().removed())) return node().remove();
    instance_ = self;
    won_ = true;
    OnSingletonAwake();
  }
  void destroy() final {
    if (!won_) return;
    if (instance_.get() == this) instance_ = {};
    OnSingletonDestroy();
  }

  static inline platform::Ref<T> instance_;
  bool won_ = false;
};

}  // namespace QRVFW::Common
