#pragma once

#include "game/minigame/variety/appeal/frames.h"
#include "platform/ui/controls/slider.h"

// What the audience asks for falls from above: small hearts, and now and then a fan's own wish.
namespace Vexa::Scenes::MiniGame::MG02::AppealChance::Item {

class ItemManager;

// A frame that it touches.
struct HitCharacter {
  platform::Ref<platform::Node> charaObj;
  int charaIndex = -1;
};

class Item final : public platform::Component {
 public:
  FIELDS(picture)
  // Gets the wish, the frame, the request's number, and whether it is a wish.
  using GetAction = std::function<void(int animId, int frame, int index, bool isSpecial)>;
  using Picture = std::shared_ptr<platform::Sprite>;

  // Without a picture it keeps its own.
  void OnInitialize(const platform::Ref<ItemManager>& manager, bool special, const Picture& sprite,
                    float speed, int wish, int number, GetAction caught);
  void SetPosition(platform::Vec3 place) { node().setLocalPosition(place); }
  void FallItem();
  void DeleteMe();
  void CheckNearestChara();

  void update() override;

 private:
  void touch();
  platform::Ref<platform::Image> picture;
  platform::Ref<ItemManager> itemManager;
  bool isSpecial = false;
  float fallenSpeed = 0;  // units a second
  int animId = -1;        // of a wish: the number of its picture, from 1
  int index = -1, charaIndex = -1;
  std::vector<HitCharacter> hitCharaList;
  GetAction onGetAction;
};

class ItemManager final : public platform::Component {
 public:
  using Node = platform::Ref<platform::Node>;
  FIELDS(normalItem, specialItem, sprites, baseSpeed, itemNum, specialItemNum, maxReloadTime, minReloadTime)

  void OnInitialize(const platform::Ref<AppealChanceManager>& manager,
                    const platform::Ref<platform::Slider>& slider);
  void OnInitialize() { appearanceNormalNum = appearanceSpecialNum = totalAppNum = 0; }
  void ItemReload();
  void FallItems();
  // False when it has gone already.
  bool OnItemDelete(int number);
  void PassionUp(int animId, int number, bool isSpecial);
  bool OnFinish() const { return isFinish; }
  const platform::Ref<CharaList::MG02CharaFrameList>& Frames() const;

  int itemNum = 100, specialItemNum = 5;
  int getNum = 0, getSpecialNum = 0;  // caught, wishes among them

  void update() override;

 private:
  void caught(int animId, int frame, int number, bool isSpecial);

  platform::Ref<AppealChanceManager> appealManager;
  Node normalItem, specialItem;
  std::vector<Item::Picture> sprites;
  float baseSpeed = 1;  // units a second
  float maxReloadTime = 1, minReloadTime = 0, reloadTime = 0;
  std::vector<platform::Ref<Item>> requestItem;
  bool isFinish = false;
  int appearanceNormalNum = 0, appearanceSpecialNum = 0, totalAppNum = 0, deleteNum = 0;
  platform::Ref<platform::Slider> devSlider;
};

}  // namespace Vexa::Scenes::MiniGame::MG02::AppealChance::Item
