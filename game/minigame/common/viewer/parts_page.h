#pragma once

#include "game/chara/sd_load_manager.h"
#include "game/minigame/common/game_main.h"
#include "game/minigame/common/skills/skill_manager.h"
#include "game/minigame/common/stage/filmed_idols.h"
#include "game/ui/screen/debug_page.h"

namespace Vexa::Scenes::MGParts {

namespace Common = MiniGame::Common;

// Shows what all mini-games share over a running show: a button for each. It needs a player who has logged
// in; the test MiniGameParts goes there and leaves pictures.
class View final : public DebugView {
 public:
  FIELDS_AFTER(DebugView, game, idols, icons, skills, effects)
  OPERATIONS(OnPassion, OnChoose, OnBuffs, OnScore, OnRating, OnSkill, OnAppeal, OnEntry, OnWipe, OnLink,
             OnFilmed, OnRewards)

  void OnPassion();
  void OnChoose();
  void OnBuffs();
  void OnScore();
  void OnRating();
  void OnSkill();
  void OnAppeal();
  void OnEntry() { make("Prefabs/UI/MG/ui_SpecialAppealEntry"); }
  void OnWipe();
  void OnLink();
  void OnFilmed();
  void OnRewards();

  void start() override { show(); }
  void destroy() override;

 private:
  void show() override;
  platform::Ref<platform::Node> make(const char* path);
  void giveSkills(Common::MGCharcterParam& idol);

  platform::Ref<Common::MGGameMain> game;
  platform::Ref<Common::MGCharaManager> idols;
  platform::Ref<Common::MGCharaIconManager> icons;
  platform::Ref<Common::MGSkillManager> skills;
  platform::Ref<platform::Node> effects;  // they come below it
  platform::Ref<Vexa::Common::SDLoadManager> figures;
  platform::Ref<Common::MGRenderTexCharacter> film;
  int rating_ = 0;
};

class Scene final : public DebugPage {
 public:
  Scene() : DebugPage("Prefabs/Scenes/MiniGame/Test/PartsPage") {}
};

}  // namespace Vexa::Scenes::MGParts
