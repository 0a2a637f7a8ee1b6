#pragma once

#include "framework/assets/load_proxy.h"
#include "framework/assets/loader.h"
#include "framework/core/singleton.h"

namespace QRVFW::Ab {

// Loads an entry's main asset once for all components that want it. Its bundles are closed in batches; the
// assets stay until a purge.
class ProxyManager final : public Common::Singleton<ProxyManager> {
 public:
  static inline platform::Callback<> onFinished;
  static inline platform::Callback<const std::string&, const Entry&, const Exception&> onError, onFailedWrite;
  // Asked at each new load whether to purge.
  static inline std::function<bool()> purgePolicy;

  // The proxy's `onLoaded` is called when the asset is there, at once when it is already. One on a hidden
  // object waits until that is shown.
  static void Load(const std::string& file, const platform::Ref<LoadProxy>& proxy, bool retry, bool async);
  // Lets go of the assets that nobody waits for or, when `force` is set, of all; only of those whose bundle
  // has been closed.
  static void Purge(bool force);
  static void ClearLoadedCallback();

  FIELDS(downloadTimeout, downloadRetryNum, downloadParallelNum, unloadExecDataNum, unloadDataNum)
  float downloadTimeout = 4;
  int downloadRetryNum = 5, downloadParallelNum = 5;
  int unloadExecDataNum = 32;  // so many open bundles are too many: the next load closes
  int unloadDataNum = 16;      // the oldest ones

 private:
  using Wrap = LoadProxy::Wrap;
  void OnSingletonAwake() override;
  void OnSingletonDestroy() override;
  void begin(const std::string& name, const std::shared_ptr<Wrap>& wrap, bool async);
  platform::Routine loadWhenShown(std::string file, platform::Ref<LoadProxy> proxy, bool retry);

  std::map<std::string, std::shared_ptr<Wrap>> bank_;
  platform::Ref<Loader> loader_;
  Entries unloadList_;  // the oldest first
};

}  // namespace QRVFW::Ab
