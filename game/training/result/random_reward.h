#pragma once

#include <deque>

#include "game/api/records/chapter.h"
#include "game/common/event_receiver.h"
#include "game/data/prize_data.h"
#include "game/ui/parts/tap_mask.h"
#include "game/ui/screen/system_bg.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::Training::ChapterResult {

// The treasure of a cleared chapter, the better the rank the richer. It opens and shows what was in it, what
// that has turned into, or the special appeal that the idols have found.
class RandomRewardView final : public platform::Component {
 public:
  FIELDS(animator, titleText, itemGet, itemChange, itemRank, presentRawImage, nullButton)
  using Pack = platform::Shared<::HttpRequest::Util::SvRewardPack>;

  // None when there is no such template.
  static platform::Ref<RandomRewardView> Create();
  void Setup(int rank, const Pack& reward, int chapter);
  // `closed` is called when the player has seen it all; the owner removes it then.
  void Entry(platform::Callback<> closed);

  static std::string GetRankString(int rank);
  static std::string GetRankPresentImageName(int rank);

  void update() override { UpdateSpAppealGet(); }
  void destroy() override;

 private:
  using NodeRef = platform::Ref<platform::Node>;
  using PrizeRef = std::shared_ptr<PrizeData>;

  static void SetItem(const NodeRef& block, const PrizeRef& prize);
  void showPossible(int rank);
  void open();
  void EntryNext();
  void SetOKButton();
  void leave();
  void UpdateSpAppealGet();
  void setSkipAction(platform::Callback<> act);
  void deleteMask();

  platform::Ref<platform::Animator> animator;
  platform::Ref<platform::Text> titleText;
  NodeRef itemGet, itemChange, itemRank, nullButton;
  platform::Ref<platform::RawImage> presentRawImage;
  std::string presentPicture;

  platform::Callback<> onClosed;
  PrizeRef getPrize, changePrize;  // what was drawn, and what it has become
  Pack rewardPack;
  platform::Shared<const ::HttpRequest::Adv::SvAdvChapterBase> chapter_base;
  platform::Ref<Vexa::Common::UI::SystemBG::View> skillGetBgView;
  std::deque<platform::Shared<::HttpRequest::Chara::SvCharaLinkSkillGet>> _linkskill_list;
  bool _linkskill = false;  // the next one may be announced
  platform::Ref<Calendar::UI::MaskView> _mask;
};

}  // namespace Vexa::Scenes::Training::ChapterResult
