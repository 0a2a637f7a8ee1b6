#pragma once

#include "game/minigame/common/game_main.h"
#include "platform/ui/controls/toggle.h"
#include "platform/ui/text.h"

// What developers see of a running mini-game: how its idols began, and their skills. It changes nothing.
namespace Vexa::Scenes::MiniGame::MGDebug {

using Texts = std::vector<platform::Ref<platform::Text>>;

// A switch that opens and closes a panel, in which each toggle stands for a page.
class MGDebugWindow final : public platform::Component {
 public:
  FIELDS(rootObj, windowSwitch, btnText, paramToggleAry, dataPageAry)
  // For the running game, which takes it along when it ends. Only one, and none without a game.
  static void Create();
  void OnToggleAction(int page);
  void start() override;

 private:
  platform::Ref<platform::Node> rootObj;
  platform::Ref<platform::Toggle> windowSwitch;
  platform::Ref<platform::Text> btnText;
  std::vector<platform::Ref<platform::Toggle>> paramToggleAry;
  std::vector<platform::Ref<platform::Node>> dataPageAry;
};

namespace Param::Chara {

// An idol's condition, passion and parameters at the beginning.
class View final : public platform::Component {
 public:
  FIELDS(textAry)
  enum eText : std::int32_t {
    Name,
    FirstCondition,
    FirstPassion,
    ParamMain_1,
    ParamMain_2,
    ParamMain_3,
    ParamSub,
    Num
  };
  void SetData(const Common::DebugCharacterData& data);
  // With wide blanks to at least nine characters, so that what follows stands in a column.
  static std::string PaddingSet(std::string text);

 private:
  void write(eText row, const std::string& name, const std::string& value);
  Texts textAry;
};

}  // namespace Param::Chara

class MGDebugParameter final : public platform::Component {
 public:
  FIELDS(content, cell)
  void SetUpAllParam();  // once
  void start() override { SetUpAllParam(); }

 private:
  platform::Ref<platform::Node> content, cell;
};

namespace Skill {

class View final : public platform::Component {
 public:
  FIELDS(id, name, charaName, fireTarget, fireRate, effect)
  void SetData(const Common::MGSkillData& skill);

 private:
  platform::Ref<platform::Text> id, name, charaName, fireTarget, fireRate, effect;
};

}  // namespace Skill

// The first tab lists the skills that the idols have brought, the others those that have fired.
class MGDebugActiveSkill final : public platform::Component {
 public:
  FIELDS(content, cell, tabAry)
  void SetUpSetSkill();
  void SetUpActivate();
  void ClearContent();
  void start() override;

 private:
  void list(const Common::MGGameMain::Skills& skills);
  platform::Ref<platform::Node> content, cell;
  std::vector<platform::Ref<platform::Toggle>> tabAry;
};

}  // namespace Vexa::Scenes::MiniGame::MGDebug
