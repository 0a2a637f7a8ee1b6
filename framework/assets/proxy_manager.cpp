/*
 * Shares one loaded asset among all proxies that ask for the same name. Load puts the proxy into
 * the name's Wrap in bank_, then answers at once or lets begin request the entry. When that
 * arrives, the asset is stored in the Wrap and Complete tells the proxies. The entry then waits in
 * unloadList_ until a later begin closes the oldest ones. OnSingletonAwake has to come first, as
 * it creates loader_.
 */
#include "framework/assets/proxy_manager.h"

#include "framework/assets/manager.h"

KNOWN(QRVFW::Ab::ProxyManager)
KNOWN(QRVFW::Ab::LoadProxy)

namespace QRVFW::Ab {

// ---------------------------------------------------------------- those who wait

void LoadProxy::Insert(const std::shared_ptr<Wrap>& wrap) {
  // A proxy is in one wrap at most, so a new request replaces its former one.
  Remove();
  wrap_ = wrap;
  wrap->proxies.insert(wrap->proxies.begin(), this);
}

void LoadProxy::Remove() {
  if (auto wrap = std::exchange(wrap_, nullptr)) std::erase(wrap->proxies, this);
}

void LoadProxy::Wrap::Complete() {
  std::vector<platform::Ref<LoadProxy>> told(proxies.begin(), proxies.end());  // a call may remove others
  // A proxy that an earlier call destroyed is an empty Ref here. Those told stay in the list,
  // which keeps an unforced purge from dropping their asset.
  for (auto& proxy : told)
    if (proxy) proxy->onLoaded(obj, *proxy);
}

// ---------------------------------------------------------------- the manager

void ProxyManager::OnSingletonAwake() {
  loader_ = Loader::Create(&node(), downloadTimeout, downloadRetryNum, downloadParallelNum);
  loader_->onFinished.add({this, [this] {
                             // What was given up can be asked for again.
                             for (auto& [name, wrap] : bank_) wrap->state = LoadProxy::State::None;
                             onFinished();
                           }});
  loader_->onError.add({this, [this](auto& url, auto& entry, auto& error) {
                          loader_->Retry();
                          if (auto wrap = bank_.find(entry->name); wrap != bank_.end())
                            wrap->second->state = LoadProxy::State::None;
                          // Listeners come last, so one that calls Load again finds the state None
                          // and gets a new request.
                          onError(url, entry, error);
                        }});
  loader_->onFailedWrite.add({this, [this](auto& path, auto& entry, auto& error) {
                                loader_->Exit();
                                onFailedWrite(path, entry, error);
                              }});
}

void ProxyManager::OnSingletonDestroy() {
  Manager::Unload(std::exchange(unloadList_, {}), false);
  if (loader_) loader_->node().remove();
}

void ProxyManager::Load(const std::string& file, const platform::Ref<LoadProxy>& proxy, bool retry,
                        bool async) {
  auto self = Instance();
  if (!proxy->node().activeInTree()) {
    self->startRoutine(self->loadWhenShown(file, proxy, retry));
    return;
  }
  auto& known = self->bank_[file];
  if (!known) known = std::make_shared<Wrap>();
  // A copy, because a callback or a purge may erase the element that `known` refers to.
  auto wrap = known;
  proxy->Insert(wrap);
  if (wrap->obj) return proxy->onLoaded(wrap->obj, *proxy);
  self->begin(file, wrap, async);
  if (purgePolicy && purgePolicy()) Purge(false);
}

platform::Routine ProxyManager::loadWhenShown(std::string file, platform::Ref<LoadProxy> proxy, bool retry) {
  while (proxy && !proxy->node().activeInTree()) co_yield platform::Wait{};
  if (proxy) Load(file, proxy, retry, false);
}

void ProxyManager::begin(const std::string& name, const std::shared_ptr<Wrap>& wrap, bool async) {
  // The proxy is in the wrap already and is told when the running request completes.
  if (wrap->state == LoadProxy::State::Running) return;
  int open = static_cast<int>(unloadList_.size());
  // With 32 and 16, the load that finds 32 open entries closes the first 16 and keeps 16. The
  // second test keeps the range inside the list when unloadDataNum is the larger number.
  if (open >= unloadExecDataNum && open >= unloadDataNum) {
    Entries oldest(unloadList_.begin(), unloadList_.begin() + unloadDataNum);
    unloadList_.erase(unloadList_.begin(), unloadList_.begin() + unloadDataNum);
    Manager::Unload(oldest, false);
  }
  Entry entry = Manager::GetData(name);
  if (!entry) return;
  // Set before the request, because the callback sets None again and may run inside the call.
  wrap->state = LoadProxy::State::Running;
  loader_->Request(entry,
                   {this,
                    [this, wrap](const Entry& loaded) {
                      wrap->state = LoadProxy::State::None;
                      if (!loaded->IsLoaded()) return;
                      unloadList_.push_back(loaded);
                      // Stored before Complete, so a callback that loads the same name is answered
                      // at once.
                      wrap->obj = Manager::LoadAsset(loaded);
                      wrap->Complete();
                    }},
                   false, async);
}

void ProxyManager::Purge(bool force) {
  std::erase_if(Instance()->bank_, [force](auto& known) {
    auto& [name, wrap] = known;
    Entry entry = Manager::GetData(name);
    // Even `force` doesn't override the refcount. A wrap without an asset stays, as its request
    // may still be running.
    if (!wrap->obj || !(force || wrap->proxies.empty()) || !entry || entry->refcount > 0) return false;
    std::exchange(wrap->obj, nullptr)->forget();
    // Remove erases from wrap->proxies, so the loop needs a copy.
    for (LoadProxy* proxy : std::vector(wrap->proxies)) proxy->Remove();
    return true;
  });
}

void ProxyManager::ClearLoadedCallback() {
  for (auto& [name, wrap] : Instance()->bank_)
    for (LoadProxy* proxy : wrap->proxies) proxy->onLoaded = nullptr;
}

}  // namespace QRVFW::Ab
