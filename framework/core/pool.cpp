/*
 * Hands out copies of one object and takes them back, reusing the one returned longest ago before
 * making another. Init runs at every placing, after the copy is active and in position.
 */
#include "framework/core/pool.h"

KNOWN(GenericPool)

void PoolableObject::ReturnToPool() { Pool->Return(this); }

platform::Ref<PoolableObject> GenericPool::Place(platform::Vec2 position) {
  while (!_pool.empty() && !_pool.front()) _pool.pop_front();
  platform::Ref<PoolableObject> placed;
  if (_pool.empty()) {
    placed = platform::Node::copy(&PooledObject->node())->component<PoolableObject>();
    // ReturnToPool goes through this link, so it must be set before Init runs.
    placed->Pool = this;
  } else {
    placed = _pool.front();
    _pool.pop_front();
    placed->node().setActive(true);
  }
  placed->node().setPosition({position, 0});
  placed->Init();
  return placed;
}

void GenericPool::Return(const platform::Ref<PoolableObject>& object) {
  object->node().setActive(false);
  _pool.push_back(object);
}
