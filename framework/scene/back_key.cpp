/*
 * Passes a back press, from the device or from Entry, to the handler mounted last, once a frame at
 * most. A second component that wakes removes itself.
 */
#include "framework/scene/back_key.h"

#include "platform/input/input.h"

KNOWN(QRVFW::Scene::BackKey)

namespace QRVFW::Scene {
namespace {

platform::Ref<BackKey> instance;
std::vector<platform::Ref<IBackKey>> backKeyList;  // the last one gets the key
bool isInput = false;

[[maybe_unused]] const bool kReset =
    (platform::Loop::atReset([] { backKeyList.clear(), isInput = false; }), true);

}  // namespace

void BackKey::Mount(const platform::Ref<IBackKey>& handler) {
  Unmount(handler);
  backKeyList.push_back(handler);
}

void BackKey::Unmount(const platform::Ref<IBackKey>& handler) { std::erase(backKeyList, handler); }
void BackKey::Entry() { isInput = true; }

void BackKey::awake() {
  if (instance)
    remove();
  else
    instance = this;
}

void BackKey::update() {
  // The flag is taken before the tests below, so a press that they turn down is dropped, not kept
  // for a later frame.
  bool pressed = std::exchange(isInput, false) || platform::Input::escapeReleased();
  if (!pressed || !platform::Input::touches().empty() || backKeyList.empty()) return;
  if (auto top = backKeyList.back())
    top->OnBackKey();
  else
    backKeyList.pop_back();
}

}  // namespace QRVFW::Scene
