#pragma once

#include "game/minigame/common/chara_data.h"
#include "platform/animation/animator.h"

// The idols of a variety show: small 3D figures on a stage. Slot i is the same idol everywhere.
namespace Vexa::Scenes::MiniGame::MG02 {

// A model to load.
struct SDCharacterModelData {
  int modelId = 0;  // what she wears: a group of the master table MinigameModel
  int charId = 0, indexNumber = 0;
  std::string controllerName;
};

class MG02CharacterData;

// An idol's place on the stage.
class MG02CharaObj final : public platform::Component {
 public:
  platform::Ref<platform::Node> charaObj;
  int index = 0;
};

class MG02CharaManager final : public Common::MGCharaManager {
 public:
  using Node = platform::Ref<platform::Node>;
  using Figure = platform::Ref<Vexa::Common::SDCharacter>;
  FIELDS(charaParent, MCSelectPos, PlayerSelectPos, stageCamera, setRoot)
  enum class appealAction : std::int32_t { Neutral, GetAnimation };

  // None for a slot without an idol.
  std::shared_ptr<MG02CharacterData> Item(int slot) const;
  int GetCharaCount() const { return static_cast<int>(charaObjList.size()); }
  Node GetCharaObj(int slot) const;

  // ---- filling it

  // A figure that the deck has built; her data has been added.
  void SetCharaData(const Figure& idol, const std::string& controllerPath, int slot);
  void LoadData(const std::vector<SDCharacterModelData>& models);
  void LoadData(const std::shared_ptr<MG02CharacterData>& idol, const SDCharacterModelData& model, int slot);
  void OnChangeController(const std::string& path);
  void LoadEnd();

  // ---- where they stand

  void SetCharaObjPosition(int slot, platform::Vec3 position);
  void SetCharaObjActive(int slot, bool shown);
  void SetAllCharaObjListActive(bool shown);
  // She steps forward, and the others make room.
  void OnStartTransitCornerScene(int slot, bool isPlayer);
  // Where she stands, or is on her way to, counted from the middle of the row in its metres.
  float SeenAt(int slot) const;
  // The stage's camera shows the row of the corners, or whoever stands at the front; or nothing.
  enum class Shot { None, Row, Front };
  void Film(Shot shot);
  const Node& SetRoot() const { return setRoot; }  // the scenery behind them

  std::vector<platform::Ref<MG02CharaObj>> charaObjList;

  void update() override;

 private:
  void addPlace(int slot);
  void walk(int slot, platform::Vec3 to) const;
  std::vector<Node> charaParent;
  Node MCSelectPos, PlayerSelectPos, stageCamera, setRoot;
};

class MG02CharacterData final : public Common::MGCharData {
 public:
  void LoadSDCharacter(const platform::Ref<platform::Node>& parent, const SDCharacterModelData& model);

  int charaID = -1;  // of the model that was loaded here
  MG02CharaManager::appealAction appealCharaState = MG02CharaManager::appealAction::Neutral;
  platform::Ref<platform::Animator> anim;
};

}  // namespace Vexa::Scenes::MiniGame::MG02
