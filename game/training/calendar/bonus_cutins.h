#pragma once

#include <string>

#include "game/common/event_receiver.h"
#include "game/ui/parts/tap_mask.h"
#include "platform/ui/text.h"

namespace HttpRequest::Adv {
struct SvAdvCalendarSudden;
}

// What nobody has planned takes the whole screen before its story begins.
namespace Vexa::Scenes::Training::Calendar::UI {

class BonusCutin : public platform::Component {
 public:
  FIELDS(cutinAnimator)
  void awake() override { evntRecv = Vexa::Common::Animation::EventReceiver::Of(cutinAnimator); }

 protected:
  // `entered` is called when it has come in.
  void play(float autoSpeed, platform::Callback<> entered);
  // `done` when it has gone.
  void Out(platform::Callback<> done);

  platform::Ref<platform::Animator> cutinAnimator;
  platform::Ref<Vexa::Common::Animation::EventReceiver> evntRecv;
  platform::Ref<MaskView> mask;
};

namespace BonusEpisodeCutin {

// A bonus episode. It goes by itself.
class View final : public BonusCutin {
 public:
  static platform::Ref<View> Create(const platform::Ref<platform::Node>& root, const std::string& group);
  void Entry(platform::Callback<> done);

 private:
  platform::Routine soundLater();
};

}  // namespace BonusEpisodeCutin

namespace BonusIdolActionCutin {

// An idol does something of her own accord. It stays until the player taps.
class View final : public BonusCutin {
 public:
  FIELDS_AFTER(BonusCutin, liveStageInfoText)
  static platform::Ref<View> Create(const platform::Ref<platform::Node>& root, const std::string& group);
  void Set(const ::HttpRequest::Adv::SvAdvCalendarSudden& sudden);
  void Entry(platform::Callback<> done);

 private:
  platform::Routine tapLater();
  platform::Ref<platform::Text> liveStageInfoText;
};

}  // namespace BonusIdolActionCutin

}  // namespace Vexa::Scenes::Training::Calendar::UI
