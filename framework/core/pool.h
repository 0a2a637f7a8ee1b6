#pragma once

#include <deque>

#include "platform/core/node.h"

class GenericPool;

// An object that is placed, used and given back instead of being created and destroyed.
class PoolableObject : public platform::Component {
 public:
  // Whenever it is placed.
  virtual void Init() = 0;

 protected:
  void ReturnToPool();
  // For a class that would remove itself at its end: it is used again instead.
  void Destroy() { ReturnToPool(); }

 private:
  friend class GenericPool;
  platform::Ref<GenericPool> Pool;
};

// Copies of one object. It makes as many as are in use at once, and keeps those given back.
class GenericPool : public platform::Component {
 public:
  FIELDS(PooledObject)
  platform::Ref<PoolableObject> PooledObject;

  platform::Ref<PoolableObject> Place(platform::Vec2 position);
  // Fails when the copies are of another class.
  template <class T>
  platform::Ref<T> Place(platform::Vec2 position) {
    auto placed = Place(position).as<T>();
    if (!placed) throw std::bad_cast();
    return placed;
  }
  void Return(const platform::Ref<PoolableObject>& object);

 private:
  std::deque<platform::Ref<PoolableObject>> _pool;
};
