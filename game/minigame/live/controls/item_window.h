#pragma once

#include "game/minigame/common/game_main.h"
#include "game/minigame/common/windows/buttons.h"

// The support items on the right, of which the player gives one to an idol.
namespace Vexa::Scenes::MiniGame::MG00 {

class ItemSelectManager;
class MG00Action;

// An item and how long it still rests after its use.
class MG00Item final : public platform::Component {
 public:
  FIELDS(mItemData, mItemDataNo, mEnable)
  // As the template has it.
  struct Data {
    FIELDS(ID, mIconID, mIconNo, mCoolTime)
    int ID = 0, mIconID = 0, mIconNo = 0;
    float mCoolTime = 10;
  };
  Common::MGItemData item() const;
  // False while it rests; `forced` doesn't ask.
  bool ItemUse(bool forced);
  void update() override;

  Data mItemData;
  int mItemDataNo = 0;
  bool mEnable = true, mUse = false;
  float mCount = 0;
  bool mTargetSelect = false;
  platform::Callback<> mStartAction, mEndAction;
};

class ItemButton final : public Common::MGButton {
 public:
  FIELDS_AFTER(Common::MGButton, mImage, mPicture, mButton)
  void SetData(int no, const platform::Ref<MG00Item>& item, platform::Callback<int> act);
  void SetData(const platform::Ref<ItemSelectManager>& manager, const platform::Ref<MG00Item>& item);
  void SetPicture(const std::shared_ptr<platform::Sprite>& picture) { mPicture->setSprite(picture); }
  void OnClick() override { mSelectAction(mNo); }
  void update() override;

  int mNo = 0;
  platform::Ref<MG00Item> mMG00Item;
  platform::Ref<platform::Button> mButton;

 private:
  platform::Ref<platform::Image> mImage, mPicture;  // how long it rests, and what it is
  platform::Ref<ItemSelectManager> mManager;
  platform::Callback<int> mSelectAction;
};

class ItemSelectManager final : public Common::UIAction {
 public:
  using Node = platform::Ref<platform::Node>;
  using Animator = platform::Ref<platform::Animator>;
  FIELDS(mComponent, mMG00Item, mImageTbl, mWindowAnime, mAnim, mAnswerAnim, mFukidasi, mFukidashiText,
         mCountText, mMG00Action)
  static constexpr int kNoItem = -1;

  // Opens with the idol's words in her balloon, or closes on the item that was chosen. `buttons` are bound
  // anew.
  void WindowMove(bool close, bool balloon, const std::string& text, int item,
                  const std::vector<int>& buttons, int chara);
  // Only over that idol; none for -1.
  void SetFukidasi(int chara, const std::string& text);
  // With the item for it, the player sees what she wants.
  void AnserSet(int answer);
  void UseItem(int no);
  void AnimStart() { mAnim->setTrigger("start"); }
  void SetTimecount(int number);
  void SetItemTex(const std::vector<int>& buttons);
  void AddButton(const platform::Ref<MG00Item>& item);
  void SetData(std::vector<platform::Ref<MG00Item>> list) { mMG00Item = std::move(list); }

  // Where the word that rates the choice appears.
  platform::Ref<ItemButton> Button(int no) const {
    return no >= 0 && no < static_cast<int>(mComponent.size()) ? mComponent[no] : nullptr;
  }

  bool mSelectEnable = false;  // an item can be chosen now
  platform::Ref<MG00Action> mMG00Action;

 private:
  std::vector<platform::Ref<ItemButton>> mComponent;
  std::vector<platform::Ref<MG00Item>> mMG00Item;
  std::vector<std::shared_ptr<platform::Sprite>> mImageTbl;
  Animator mWindowAnime, mAnim;
  std::vector<Animator> mAnswerAnim;  // one for each item
  std::vector<Node> mFukidasi;        // by the place of the idol
  std::vector<platform::Ref<platform::Text>> mFukidashiText;
  platform::Ref<platform::Text> mCountText;
  int nextButton_ = 0;
};

}  // namespace Vexa::Scenes::MiniGame::MG00
