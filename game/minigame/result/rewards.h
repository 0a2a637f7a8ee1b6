#pragma once

#include "game/api/records/util.h"
#include "game/ui/buttons/button_view.h"
#include "platform/animation/animator.h"

namespace Vexa::Scenes::MiniGame::MGResult {

// What a play has brought. The prizes of the rank come one after the other, the first clear's at the end.
class ItemBase final : public platform::Component {
 public:
  using Prize = platform::Shared<HttpRequest::Util::SvPrize>;
  using Prizes = HttpRequest::Records<HttpRequest::Util::SvPrize>;
  using Node = platform::Ref<platform::Node>;
  FIELDS(icon, mItemNormalNull, mItemRankNull, mItemRankAnim, mSPNum, mRankImage, mRankSprite, mNothing,
         mNoRankPrize, mFewNull)

  void SetCrearPrize(Prize prize) { mCrearPrize = std::move(prize); }
  // `times`: so often the drops were rolled for.
  void SetNormalIcon(const Prizes& drops, int times);
  void SetRankIcon(const Prizes& prizes);
  void SetRank(int rank);
  void ProductionStart() { startRoutine(production()); }

  bool IsEnd = false;

 private:
  void addIcon(const Node& place, const Prize& prize);
  platform::Routine production();

  Node icon;
  Node mNothing, mNoRankPrize;  // in the places of prizes that there aren't
  std::vector<Node> mItemNormalNull, mItemRankNull;
  std::vector<Node> mFewNull;  // larger places, for when there aren't more drops than these
  std::vector<platform::Ref<platform::Animator>> mItemRankAnim, mActivRankAnim;
  platform::Ref<platform::Text> mSPNum;  // on an object that is hidden with it
  platform::Ref<platform::Image> mRankImage;
  std::vector<std::shared_ptr<platform::Sprite>> mRankSprite;  // by rank
  Prize mCrearPrize;
};

enum class eBtnType : std::int32_t { Next, Detail, Ranking, Non, Num };

// The result's own buttons.
class ButtonBase final : public platform::Component {
 public:
  using ButtonView = Vexa::Common::UI::CommonButton::ButtonView;
  FIELDS(anim, rootAry)

  void SetUp(bool isAdv);
  void SetButtonAction(eBtnType type, platform::Callback<> act);
  void SetActive(eBtnType type, bool active);
  platform::Ref<ButtonView> BtnView(eBtnType type) const;
  // With Non, 活動詳細 stays as it is.
  void InBase(eBtnType type);
  void OutBase();

  bool IsActive = false;

 private:
  void make(eBtnType type, const char* label);
  void enable(bool on);

  platform::Ref<platform::Animator> anim;
  std::vector<platform::Ref<platform::Node>> rootAry;
  std::array<platform::Ref<ButtonView>, 3> btnViewAry;
};

}  // namespace Vexa::Scenes::MiniGame::MGResult
