#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/core/singleton.h"
#include "game/data/data_manager.h"
#include "platform/ui/events.h"

namespace Vexa {

// The root of the game: it starts it, holds its data, locks the touches, and reacts when the app leaves the
// screen and comes back. It sits on the boot object, above the event system.
class Context final : public QRVFW::Common::Singleton<Context> {
 public:
  // The development flavour has the developers' tools, the product has none. The package id decides; without
  // one, as in tests of single modules, it is the former.
  enum class RomType : std::int32_t { DevelopmentJA, ProductJA };
  static constexpr const char *BUNDLE_ID_JP_DEV = "jp.talvinn.dev", *BUNDLE_ID_JP_PRO = "jp.talvinn";
  static constexpr int day3_push_id = 300, day7_push_id = 301;  // notices for players who stay away

  FIELDS(vo_orvo)

  // All master data and the player's; there with or without a context.
  static DataManager& data();
  RomType romType() const { return romType_; }
  static inline bool isYelkEnable = false;  // the ad and reward services are on

  // A counted lock of all touches. `enable` takes one holder away, else there is one more; `delay` frames
  // later one goes by itself. `force` sets the count whatever it was.
  static void EnableInputEventSystem(bool enable, int delay = 0, bool force = false);

  static inline int local_notif_badge_count = 0;
  // The scene that comes after the splash; none when it is empty.
  static inline std::string firstScene = "Init";

  void start() override;
  void update() override;
  void pause(bool paused) override;

 protected:
  void OnSingletonAwake() override;
  void OnSingletonDestroy() override;

 private:
  platform::Routine splash();
  platform::Routine startVoice();
  void lockInput(bool enable, int delay, bool force);
  void switchInput(bool on);
  void release();  // the touches, when nobody holds them

  std::vector<std::string> vo_orvo;  // the cue sheets that call the title, one an idol
  RomType romType_ = RomType::DevelopmentJA;
  platform::Ref<platform::EventSystem> event_system;
  platform::Ref<platform::InputModule> input_module;
  bool inputOn_ = true;
  int event_disable_count = 0;
  std::vector<int> event_enable_delay_list;  // frames left
};

}  // namespace Vexa
