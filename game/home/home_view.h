#pragma once

#include "framework/ui/text_hyphenation.h"
#include "game/api/player/home.h"
#include "game/data/card_data.h"
#include "game/ui/buttons/button_action.h"
#include "game/ui/parts/page_scroll.h"
#include "platform/animation/animator.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::Home {

// The home screen: a favourite photo whose idol speaks, the ways to the other screens with their badges and
// locks, and banners. It shows parts of the server's reply; the scene fills in what the buttons do.
class View final : public platform::Component {
 public:
  using Body = ::HttpRequest::Home::SvHomeBody;
  using Banner = platform::Shared<::HttpRequest::Home::SvHomeBanner>;
  using Banners = ::HttpRequest::Records<::HttpRequest::Home::SvHomeBanner>;
  using Link = platform::Shared<::HttpRequest::Util::SvLink>;
  using NodeRef = platform::Ref<platform::Node>;
  using ButtonAction = Common::UI::ButtonAction;

  FIELDS(photo_anim, photo_image, btnPhotoAction, btnViewAction, btnPhotoChangeAction, comment_anim,
         comment_text, comment_name_text, comment_card_icon, btnCommentAction, btnTrainAction,
         btn_train_mark_base, btn_train_info_base, btn_train_info_txt, btn_train_campaign_base,
         btn_train_campaign_txt, btnInfoAction, infoState, btnPresentAction, presentState, btnMissionAction,
         missionState, btnBackKeyAction, banner_anim, event_banner_base, beginner_banner_base,
         info_banner_base, info_banner_arrow_l, info_banner_arrow_r, info_banner_scroll, info_banner_content,
         info_banner_page_base, info_banner_scroll_time)

  // A card whose own picture can't be had shows its idol.
  void SetCardImage(const CardData::Ref& card);
  // Once the picture is there; it comes in a single time.
  void StartCardAnim();
  // The name stays that of the first line's idol.
  void SetComment(const ::HttpRequest::Home::SvHomeMessage& message);

  void SetButtonStatus(const std::shared_ptr<Body>& body);
  static void SetIconBadge(const NodeRef& holder, bool update, int count);
  static void SetIconNew(const NodeRef& holder, bool enable);

  void SetInfoBanner(const Banners& banners);
  void SetInfoBannerPage();
  void SetInfoBannerNext() { info_banner_scroll->PageNext(); }
  void SetEventBanner(const Banner& banner) { setBanner(event_banner_base, banner); }
  void SetEventBanner2(const Banner& banner) { setBanner(beginner_banner_base, banner); }
  void StartBanner();
  static void OnClickBanner(const Banner& banner);

  void awake() override;
  void update() override;
  void destroy() override;

  ButtonAction btnPhotoAction, btnViewAction, btnPhotoChangeAction, btnCommentAction, btnTrainAction,
      btnInfoAction, btnPresentAction, btnMissionAction, btnBackKeyAction;
  NodeRef beginner_banner_base;

 private:
  using ButtonRef = platform::Ref<platform::Button>;
  // What a button shows of its link: a lock above it, which tells why, and its marks.
  struct LinkState {
    FIELDS(lock, mark, isNew)
    ButtonRef lock;
    NodeRef mark, isNew;
  };
  void setLink(const Link& link, const ButtonRef& button, const LinkState& state);
  static bool isOffered(const Banner& banner);
  static void setBanner(const NodeRef& holder, const Banner& banner);
  static void showPicture(const NodeRef& holder, const Banner& banner);
  void addArrow(const NodeRef& holder, int way);

  platform::Ref<platform::Animator> photo_anim, comment_anim, banner_anim;
  platform::Ref<platform::RawImage> photo_image;
  platform::Ref<QRVFW::uGUI::TextHyphenation> comment_text;
  platform::Ref<platform::Text> comment_name_text, btn_train_info_txt, btn_train_campaign_txt;
  NodeRef comment_card_icon, btn_train_mark_base, btn_train_info_base, btn_train_campaign_base;
  LinkState infoState, presentState, missionState;
  NodeRef event_banner_base, info_banner_base, info_banner_arrow_l, info_banner_arrow_r, info_banner_content,
      info_banner_page_base;
  platform::Ref<SimplePageScroll> info_banner_scroll;
  float info_banner_scroll_time = 3;

  std::vector<NodeRef> info_banner_scroll_page_objs;
  int _info_banner_page = -1;  // whose dot is lit
  int _banner_page_num = -1;   // since when the time runs
  float _info_banner_time = 0;
  bool _card_img_loaded = false, _card_anim_started = false, _is_comment_first = true;
};

}  // namespace Vexa::Scenes::Home
