#pragma once

#include <string_view>

#include "game/common/event_receiver.h"

namespace Vexa::Scenes::Drama::Lesson {

// Sets the trigger; `ended` is called once, when that animation has ended. A later call replaces it.
inline void PlayOnce(const platform::Ref<platform::Animator>& animator, std::string_view trigger,
                     platform::Callback<> ended = {}) {
  auto receiver = Common::Animation::EventReceiver::Of(animator);
  animator->setTrigger(trigger);
  receiver->onEnd = {receiver.get(), [receiver, ended = std::move(ended)](int) {
                       receiver->onEnd = nullptr;
                       ended();
                     }};
}

}  // namespace Vexa::Scenes::Drama::Lesson
