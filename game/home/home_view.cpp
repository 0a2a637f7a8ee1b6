/*
 * Fills the home screen with the photo, the idol's words, the badges and the banners, and keeps
 * the banner strip turning. The scene hands over parts of the server's reply through the Set
 * methods, which can be called again with a newer one, so they clear or reuse what an earlier call
 * left. Pictures load in the background, and the photo's entry waits until its picture is there.
 * In each frame update counts down to the next banner and moves the dots along, whether the strip
 * turned by itself or by hand.
 */
#include "game/home/home_view.h"

#include "framework/scene/closed_scenes.h"
#include "game/common/event_receiver.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/adv_text_util.h"
#include "game/data/chara_data.h"
#include "game/home/home_scene.h"
#include "game/ui/buttons/button_view.h"
#include "game/ui/window/text_window.h"

KNOWN(Vexa::Scenes::Home::View)

namespace Vexa::Scenes::Home {

using Common::Animation::EventReceiver;
using Loader = Util::Loader::Manager;
using Sound = Util::Sound::Player;
using platform::Button;
using platform::Node;
using QRVFW::uGUI::Manager;

namespace {

void clear(const View::NodeRef& holder) {
  // Goes through a copy of the list, because removing a child changes the list itself.
  for (Node* child : std::vector(holder->children())) child->remove();
}

// Hidden without a text.
void showText(const View::NodeRef& holder, const platform::Ref<platform::Text>& text,
              const std::string& shown) {
  holder->setActive(!shown.empty());
  text->setText(shown);
}

}  // namespace

void View::awake() {
  // Gives each animator its receiver from the start, before any of them is triggered.
  for (auto& animator : {banner_anim, photo_anim, comment_anim}) EventReceiver::Of(animator);
  for (ButtonAction* button :
       {&btnPhotoAction, &btnCommentAction, &btnTrainAction, &btnInfoAction, &btnPresentAction,
        &btnMissionAction, &btnViewAction, &btnBackKeyAction, &btnPhotoChangeAction})
    button->listen(this);
  _info_banner_time = info_banner_scroll_time;
}

void View::destroy() { Loader::UnloadUnusedAsset(1); }

// ---------------------------------------------------------------- the photo and its idol

void View::SetCardImage(const CardData::Ref& card) {
  // Reset first, so StartCardAnim can't bring in the photo before the new picture has arrived.
  _card_img_loaded = false;
  if (!card) return;
  platform::Callback<Loader::Picture> shown{this, [this](const Loader::Picture& picture) {
                                              // Photos are wide, the portrait that stands in for one isn't.
                                              auto* rect = photo_image->node().rect();
                                              // The height stays and the width follows the
                                              // picture: 1280 by 720 in a frame 360 high becomes
                                              // 360 * 1.78 = 640 wide.
                                              float shape =
                                                  static_cast<float>(picture->width()) / picture->height();
                                              rect->setWidth(rect->height() * shape);
                                              _card_img_loaded = true;
                                            }};
  auto idols = card->chara_list();
  auto idol = idols.empty() ? CharaData::Ref() : CharaData::getByCharaId(idols[0]);
  std::string portrait = idol ? idol->imageL() : "";
  // The last callback is for a photo that can't be loaded: the portrait of the card's first idol
  // takes its place and goes through the same `shown`. Without an idol there is no second attempt.
  Loader::LoadTexture(card->icon_l() + ".png", "CardImage", photo_image, shown,
                      {this, [=, this] {
                         if (!portrait.empty())
                           Loader::LoadTexture(portrait + ".png", "CardImage", photo_image, shown);
                       }});
}

void View::StartCardAnim() {
  // May be called again and again: it does nothing until the picture is there, and triggers the
  // entry once.
  if (!_card_img_loaded || _card_anim_started) return;
  _card_anim_started = true;
  photo_anim->setTrigger("entry");
}

void View::SetComment(const ::HttpRequest::Home::SvHomeMessage& message) {
  // Name and entry belong to the first comment alone; later ones just change the text and the card
  // icon.
  if (std::exchange(_is_comment_first, false)) {
    auto idol = CharaData::getByCharaId(message.chara_id);
    comment_name_text->setText(idol ? idol->base_data->first_name : "");
    comment_anim->setTrigger("entry");
  }
  constexpr int kRare = 5;
  auto card = message.card_id > 0 ? CardData::getByBaseId(message.card_id) : CardData::Ref();
  // The icon marks comments that belong to a card of rarity 5 or more. A message without a card,
  // or with an unknown one, hides it.
  comment_card_icon->setActive(card && card->base_data->rarity >= kRare);
  comment_text->SetText(AdvTextUtil::ReplaceLineBreak(message.mes));
}

// ---------------------------------------------------------------- badges, marks and locks

void View::SetButtonStatus(const std::shared_ptr<Body>& body) {
  // A part that is missing from the reply leaves its button as it was, rather than resetting it.
  if (!body) return;
  if (auto& train = body->train) {
    showText(btn_train_info_base, btn_train_info_txt, train->info_txt);
    showText(btn_train_campaign_base, btn_train_campaign_txt,
             AdvTextUtil::ReplaceLineBreak(train->campaign_txt));
    SetIconBadge(btn_train_mark_base, train->is_badge, train->num_badge);
  }
  setLink(body->news, btnInfoAction.btn, infoState);
  setLink(body->present, btnPresentAction.btn, presentState);
  setLink(body->mission, btnMissionAction.btn, missionState);
}

void View::setLink(const Link& link, const ButtonRef& button, const LinkState& state) {
  if (!link) return;
  button->setInteractable(!link->is_lock);
  state.lock->node().setActive(link->is_lock);
  // Each reply comes through here again; without clearing, one tap would open a window for every
  // earlier reply too.
  state.lock->onClick().clear();
  // The text is copied into the listener, which therefore doesn't depend on the link staying
  // alive. A lock without a text stays silent.
  state.lock->onClick().add({this, [text = link->lock_txt] {
                               if (text.empty()) return;
                               auto window = Common::UI::TextWindow::View::Create("開放条件", text);
                               window->SetButtonDelegate(0, {window.get(), [] { Sound::PlayCancel(); }},
                                                         true);
                             }});
  SetIconBadge(state.mark, link->is_badge, link->num_badge);
  SetIconNew(state.isNew, link->is_new);
}

void View::SetIconBadge(const NodeRef& holder, bool update, int count) {
  if (!holder) return;
  // Hidden when there is neither news nor a count; a count of 0 or less shows nothing.
  holder->setActive(update || count > 0);
  if (!holder->active()) return;
  clear(holder);
  // The update mark wins over the number: with is_badge set and a count of 5, no 5 appears.
  if (update)
    Common::UI::Badge::View::CreateUpdate(holder);
  else
    Common::UI::Badge::View::CreateCount(holder, count);
}

void View::SetIconNew(const NodeRef& holder, bool enable) {
  if (!holder) return;
  holder->setActive(enable);
  // The icon is made the first time it is needed and from then on merely shown or hidden.
  if (enable && holder->children().empty())
    Manager::Create("Prefabs/UI/Common/ui_icon_new", {.root = holder});
}

// ---------------------------------------------------------------- banners

void View::showPicture(const NodeRef& holder, const Banner& banner) {
  auto picture = holder->find("btn/bg")->component<platform::RawImage>();
  picture->setEnabled(false);
  Loader::LoadTexture(banner->file + ".png", Scene::GroupName, picture);
  auto button = holder->find("btn")->component<Button>();
  // The holders of the event banners are reused, so the listener of the previous banner has to go
  // first.
  button->onClick().clear();
  button->onClick().add({button.get(), [banner] {
                           Sound::PlayOk();
                           OnClickBanner(banner);
                         }});
}

// One that leads to an unknown screen would do nothing when it is tapped.
bool View::isOffered(const Banner& banner) {
  if (!banner || !Scene::BannerVisibleCheck(banner->act)) return false;
  std::string scene = Scene::TargetScene(banner->act);
  // An empty name means that the action leads somewhere other than a screen, so there is no screen
  // to check.
  return scene.empty() || QRVFW::Scene::canOpen(scene);
}

void View::setBanner(const NodeRef& holder, const Banner& banner) {
  // A missing banner counts as not offered, so passing null hides the place.
  bool shown = isOffered(banner);
  holder->setActive(shown);
  if (shown) showPicture(holder, banner);
}

void View::addArrow(const NodeRef& holder, int way) {
  auto arrow = Manager::Create("Prefabs/UI/Common/ui_btn_arrow_02", {.root = holder});
  arrow->componentBelow<Button>()->onClick().add(
      {this, [this, way] { way < 0 ? info_banner_scroll->PagePrev() : info_banner_scroll->PageNext(); }});
}

void View::SetInfoBanner(const Banners& banners) {
  info_banner_base->setActive(!banners.isNull());
  // A null list hides the whole strip and leaves its contents alone; the rest is rebuilt from
  // nothing.
  if (banners.isNull()) return;
  for (auto& holder : {info_banner_content, info_banner_arrow_l, info_banner_arrow_r}) clear(holder);
  for (auto& dot : info_banner_scroll_page_objs) dot->remove();
  info_banner_scroll_page_objs.clear();
  // No page has this number, so the new dots are set even if the strip still stands on the same
  // page as before.
  _info_banner_page = -1;

  for (auto& banner : banners) {
    // Skipped before the cell and its dot are made, so that both stay equal in number and the page
    // number fits the dots.
    if (!isOffered(banner)) continue;
    showPicture(Manager::Create("Prefabs/UI/Home/ui_cell_home_info_banner", {.root = info_banner_content}),
                banner);
    info_banner_scroll_page_objs.push_back(
        Manager::Create("Prefabs/UI/Common/ui_page_item", {.root = info_banner_page_base}));
  }
  if (info_banner_scroll_page_objs.size() > 1) {
    addArrow(info_banner_arrow_l, -1);
    addArrow(info_banner_arrow_r, 1);
  }
  SetInfoBannerPage();
}

void View::SetInfoBannerPage() {
  int page = info_banner_scroll->PageNum();
  if (info_banner_scroll_page_objs.empty() || page == _info_banner_page) return;
  _info_banner_page = page;
  // Lights exactly the dot at the current page: on page 1 of three, the second is on and the first
  // and third are off.
  for (int i = 0; auto& dot : info_banner_scroll_page_objs) {
    bool on = i++ == page;
    dot->find("on")->setActive(on);
    dot->find("off")->setActive(!on);
  }
}

void View::update() {
  // The time starts over while the strip is moving, so a banner gets its full time after it has
  // come to rest.
  if (info_banner_scroll->IsMove()) {
    _info_banner_time = info_banner_scroll_time;
  } else if ((_info_banner_time -= platform::Clock::delta()) < 0) {
    SetInfoBannerNext();
  }
  SetInfoBannerPage();
  // A page that changed without movement being noticed restarts the time as well. This number is
  // kept apart from the one for the dots, which isn't updated while there are none.
  if (int page = info_banner_scroll->PageNum(); page != _banner_page_num) {
    _banner_page_num = page;
    _info_banner_time = info_banner_scroll_time;
  }
}

void View::StartBanner() {
  // Looks at the whole tree, not just the banner's own switch: with neither place visible there is
  // nothing to bring in.
  if (info_banner_base->activeInTree() || event_banner_base->activeInTree()) banner_anim->setTrigger("entry");
}

void View::OnClickBanner(const Banner& banner) {
  if (banner) Scene::JumpAction(banner->act);
}

}  // namespace Vexa::Scenes::Home
