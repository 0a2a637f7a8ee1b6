#pragma once

#include "game/minigame/variety/chara_manager.h"
#include "platform/ui/text.h"

// What idols think who would rather not be sent.
namespace Vexa::Scenes::MiniGame::MG02::Corner {

struct IdolGripe {
  static const std::string IdolGripeText[3];
  static const std::string& GetIdolGripeText();
  static const std::string& GetIdolGripeText(int) { return GetIdolGripeText(); }
};

// One bubble for all of them: it comes and goes, each time above somebody else.
class IdolGripeManager final : public platform::Component {
 public:
  FIELDS(balloon, gripe, positionList)
  enum class BalloonPosition : std::int32_t { Center, Left, Right };
  static constexpr float CHANGE_TIME = 2;  // seconds

  // At most two of them. Center stands above who is alone.
  void OnInitialize(const platform::Ref<MG02CharaManager>& idols, const std::vector<int>& slots);
  void SetText();

  platform::Ref<platform::Node> balloon;
  platform::Ref<platform::Text> gripe;
  std::vector<platform::Ref<platform::Node>> positionList;  // by BalloonPosition
  platform::Ref<MG02CharaManager> charaManager;
  std::vector<int> charaList;
  float time = 0;
  bool visible = false;

  void update() override;
};

}  // namespace Vexa::Scenes::MiniGame::MG02::Corner
