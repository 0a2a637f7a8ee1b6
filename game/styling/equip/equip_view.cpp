/*
 * Runs the page where one idol's styles are shown and outfits can be tried on in a booth. Init
 * makes the buttons; Setup picks the idol and asks the server, and only the reply builds the rest
 * through showContent. From then on a tap changes selectData, pageIndex or viewMode, and the
 * matching show method draws that part anew from this state. Two outfits are kept apart:
 * selectData.avatarId is the one seen, equipAvatarId the one to return to. Clear takes down what
 * the reply built.
 */
#include "game/styling/equip/equip_view.h"

#include "framework/ui/manager.h"
#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/styling/info/info_window.h"
#include "game/styling/parts/page_title.h"
#include "game/ui/screen/footer.h"
#include "game/ui/screen/head_title.h"
#include "platform/animation/tween.h"
#include "platform/files/preferences.h"

KNOWN(Vexa::Scenes::Styling::Equip::EquipView)

namespace Vexa::Scenes::Styling::Equip {

using Common::UI::CommonButton::ButtonView;
using ::HttpRequest::Chara::SvEquipInfo;
using Maker = QRVFW::uGUI::Manager;
using Sound = Util::Sound::Player;

namespace {

// What she has in the place of that style; none when it is empty.
const SvEquipInfo* wornStyle(const CharaData::Ref& idol, EquipView::Type type) {
  if (!idol || !idol->data->style) return nullptr;
  auto& worn = *idol->data->style;
  return (type == EquipView::Type::Costume    ? worn.style1
          : type == EquipView::Type::Tresure1 ? worn.style2
                                              : worn.style3)
      .get();
}

}  // namespace

// ---------------------------------------------------------------- building it

void EquipView::Init(platform::Callback<> back, CallChangeScene change,
                     platform::Callback<const Enhance::MaterialData&, bool> setEnhanceData) {
  // Call this once: it makes new buttons and adds listeners each time.
  onBack = std::move(back);
  changeScene = std::move(change);
  onSetEnhanceData = std::move(setEnhanceData);

  auto makeButton = [this] {
    return Maker::Create<ButtonView>(content.leftBtn, {.root = content.leftBtnBase});
  };
  paramCheckBtn = makeButton();
  paramCheckBtn->SetTwoLineLabel(content.paramCheckBtnTextKey);
  paramCheckBtn->button()->setInteractable(false);
  avatarChgBtn = makeButton();
  avatarChgBtn->SetAct(platform::Callback<>(this, [this] {
    if (isSliding()) return;
    Sound::PlayOk();
    SetViewMode(viewMode == ViewMode::Equip ? ViewMode::Avatar : ViewMode::Equip);
  }));

  for (auto [parent, step] : {std::pair{content.leftArrow, -1}, {content.rightArrow, 1}})
    Maker::Create(content.arrowBtn, {.root = parent})
        ->componentBelow<platform::Button>(true)
        ->onClick()
        .add({this, [this, step] { OnArrow(step); }});

  for (auto [slot, type] : {std::pair{&content.equipCostume, Type::Costume},
                            {&content.equipTresure1, Type::Tresure1},
                            {&content.equipTresure2, Type::Tresure2}})
    slot->button->onClick.add({this, [this, type] { OnStyleButton(type); }});
  equipAvatar.Init(content.avatarContent);
  content.rootObj->setActive(false);
}

void EquipView::Setup(const std::shared_ptr<UI::ViewData>& data) {
  content.rootObj->setActive(true);
  // While the page is set up, a second call only shows it again and its data is ignored.
  if (std::exchange(isSetup, true)) return;
  equipInfo = data;
  // showContent draws from the selection, so it has to stand before the request goes out.
  loadSelection();
  viewMode = ViewMode::Equip;
  // Nothing but the title until the styles are known.
  content.equipRoot->setActive(false);
  content.leftBtnBase->setActive(false);
  // Clear makes the same test, so a page without a way back leaves the title bar alone.
  if (onBack) ShowTitle(content.titleTextKey, {this, [this] { OnBackButton(); }});
  askForStyles();
}

void EquipView::askForStyles() {
  Connection::Http::Request(::HttpRequest::Chara::StyleEquipInfoRequest::Create(),
                            {this, [this](auto& reply, int, auto&) {
                               // Clear may have come while the request ran, and the page must then
                               // stay empty.
                               if (!reply || !isSetup) return;
                               equipInfo->styleList = reply->style_list;
                               equipInfo->badgeList = reply->badge_list;
                               Common::UI::Footer::Manager::SetFootStatus(reply->footer);
                               showContent();
                             }});
}

void EquipView::showContent() {
  // A quick Clear and Setup can bring two replies; without this the second would double the icons.
  clearContent();
  content.leftBtnBase->setActive(true);
  // Trying outfits on hides this button and moves the booth aside. If Clear came in that mode or
  // during a slide, both are put right here.
  paramCheckBtn->node().setActive(true);
  platform::Tween::stop(*content.sdCharaBaes);
  content.sdCharaBaes->setLocalPosition(platform::Vec3(0));
  showMode();
  CreateSDCharacter();
  showIdols();
  showStyles();
  equipAvatar.Setup({this, [this](int avatarId) { OnSetAvatar(avatarId); }},
                    {this, [this] { OnRequestChangeAvatar(); }});
  // showAvatarStatus has called Select already, but ahead of this Setup, so the mark is set again
  // for the new cells.
  equipAvatar.Select(selectData.avatarId);
}

void EquipView::clearContent() {
  if (booth) std::exchange(booth, {})->node().remove();
  for (auto& icon : std::exchange(idolIcons, {})) icon->node().remove();
  for (auto& icon : std::exchange(styleIcons, {})) icon->node().remove();
  equipAvatar.Clear();
}

void EquipView::Clear() {
  // Before Setup, or a second time, there is nothing to take down. Who was selected isn't stored
  // here, but in OnBackButton, OnGoEnhance and OnRequestChangeAvatar.
  if (!std::exchange(isSetup, false)) return;
  clearContent();
  if (onBack) Common::UI::HeadTitle::Manager::Dispose();
  content.rootObj->setActive(false);
}

void EquipView::OnBackButton() {
  if (isSliding()) return;
  if (viewMode == ViewMode::Avatar) return SetViewMode(ViewMode::Equip);
  saveSelection();
  onBack();
}

// ---------------------------------------------------------------- who is in the booth

void EquipView::SelectData::SetData(int idol) {
  chara = CharaData::getByCharaId(idol);
  // A stored number can lack its idol. With no idols at all chara stays empty, and charaId then
  // gives 0.
  if (auto all = CharaData::getList(); !chara && !all.empty()) chara = all.front();
  avatarId = kOwnClothes;
}

// Her page comes first.
void EquipView::loadSelection() {
  selectData.SetData(platform::Preferences::read(kLastIdol, 1));
  equipAvatarId = selectData.avatarId;
  charaList = CharaData::getList();
  // 17 idols give 16 / 8 + 1 = 3 pages, 16 give 15 / 8 + 1 = 2. For an empty list -1 / 8 is cut to
  // 0, which leaves one page.
  pageMax = std::max(1, (static_cast<int>(charaList.size()) - 1) / PAGE_IN_ICON_VIEW_COUNT + 1);
  auto selected = std::ranges::find(charaList, selectData.chara);
  pageIndex = selected == charaList.end()
                  ? 0
                  : static_cast<int>(selected - charaList.begin()) / PAGE_IN_ICON_VIEW_COUNT;
}

void EquipView::saveSelection() const {
  // Without an idol charaId is 0, which must not replace the stored number.
  if (selectData.chara) platform::Preferences::write(kLastIdol, selectData.charaId());
}

void EquipView::CreateSDCharacter() {
  if (!booth) booth = Maker::Create<UI::FittingBooth>(content.sdCharaTemplate, {.root = content.sdCharaBaes});
  if (selectData.chara) booth->Dress(selectData.avatarId, selectData.charaId());
  showAvatarStatus();
}

void EquipView::showIdols() {
  for (auto& icon : std::exchange(idolIcons, {})) icon->node().remove();
  int first = pageIndex * PAGE_IN_ICON_VIEW_COUNT;
  int last = std::min(static_cast<int>(charaList.size()), first + PAGE_IN_ICON_VIEW_COUNT);
  for (int i = first; i < last; ++i) {
    auto icon = StylingCharacterIcon::Create(content.charaListBase);
    icon->Setup(*charaList[i], equipInfo.get(), {this, [this](int idol) { OnCharaIcon(idol); }});
    idolIcons.push_back(icon);
  }
  selectIcon();
  content.leftArrow->setActive(pageIndex > 0);
  content.rightArrow->setActive(pageIndex < pageMax - 1);
}

// A tap has switched one frame already.
void EquipView::selectIcon() {
  for (auto& icon : idolIcons) {
    icon->charaIcon()->OnUnSelect();
    // When her icon is on another page, none is marked.
    if (icon->charaIcon()->CharId() == selectData.charaId()) icon->charaIcon()->OnSelect();
  }
}

void EquipView::OnCharaIcon(int idol) {
  Sound::PlayOk();
  selectData.SetData(idol);
  CreateSDCharacter();
  showStyles();
  selectIcon();
}

void EquipView::OnArrow(int step) {
  Sound::PlayOk();
  int page = std::clamp(pageIndex + step, 0, pageMax - 1);
  // At either end the clamp gives the same page, and nothing is drawn again.
  if (std::exchange(pageIndex, page) != page) showIdols();
}

// ---------------------------------------------------------------- her styles

void EquipView::showStyles() {
  for (auto& icon : std::exchange(styleIcons, {})) icon->node().remove();
  addIcon(content.equipCostume, wornStyle(selectData.chara, Type::Costume));
  addIcon(content.equipTresure1, wornStyle(selectData.chara, Type::Tresure1));
  addIcon(content.equipTresure2, wornStyle(selectData.chara, Type::Tresure2));
  for (auto* slot : {&content.equipAcce1, &content.equipAcce2, &content.equipAcce3}) {
    addIcon(*slot, nullptr);
    // addIcon puts its icon in the list before it can return early, so back() is the one for this
    // slot.
    styleIcons.back()->SetTypeObj(StyleIcon::Type::Accessory);
  }
}

void EquipView::addIcon(const Slot& slot, const SvEquipInfo* worn) {
  auto icon = Maker::Create<StyleIcon>(content.styleIcon, {.root = slot.parent});
  styleIcons.push_back(icon);
  // The level comes from what the idol wears, the picture from the server's list, so a style
  // missing there still shows its level.
  slot.text->setText(worn ? platform::format("Lv{0}/{1}", worn->level, worn->max_level) : "Lv-/-");
  bool isHighest = worn && worn->level >= worn->max_level;
  // A slot without a button keeps the colour of its text. In the others level 5 of 5 gets
  // maxLevelColor, 3 of 5 levelColor.
  if (slot.button) slot.text->setColor(isHighest ? content.maxLevelColor : content.levelColor);
  icon->SetActiveLevelText(false);
  auto style = findStyle(worn);
  if (!style) return;
  Enhance::MaterialData data(style, equipInfo->badgeList);
  if (data.baseStyle) icon->SetData(*data.baseStyle, data.isBadge);
}

platform::Shared<SvCharaStyle> EquipView::findStyle(const SvEquipInfo* worn) const {
  if (!worn) return {};
  auto& all = equipInfo->styleList;
  auto found = std::ranges::find(all, worn->id, [](auto& style) { return style->id; });
  return found == all.end() ? platform::Shared<SvCharaStyle>{} : *found;
}

void EquipView::OnStyleButton(Type type) {
  auto style = findStyle(wornStyle(selectData.chara, type));
  if (!style) return;
  Sound::PlayOk();
  // OnGoEnhance runs later, from the window's button, and finds the style here.
  selectEquipInfo = style;
  auto window = UI::EquipInfoDialog::Create(*style);
  if (changeScene) {
    window->SetOnEnhanceButton({this, [this] { OnGoEnhance(); }}, selectData.charaId(), equipInfo->badgeList);
    window->button()->setInteractable(!style->lv_max);
  }
  window->OpenWindow();
}

// The way back from there leads to the same idol.
void EquipView::OnGoEnhance() {
  if (!selectEquipInfo) return;
  saveSelection();
  // The style is handed over before the page changes, so that it is known by the time the next
  // page opens.
  onSetEnhanceData(Enhance::MaterialData(selectEquipInfo), true);
  changeScene(SceneState::Material);
}

// ---------------------------------------------------------------- what she tries on

void EquipView::SetViewMode(ViewMode mode) {
  if (std::exchange(viewMode, mode) == mode) return;
  // On the way in the outfit seen is noted, since equipAvatarId may be out of date: after 200 was
  // kept and another idol chosen, it is still 200 while she wears 100. On the way out a mere trial
  // is undone, so 300 tried on over 100 gives 100 again.
  if (mode == ViewMode::Avatar)
    equipAvatarId = selectData.avatarId;
  else if (IsChangeAvatar())
    OnSetAvatar(equipAvatarId);
  showMode();
  slide();
}

// Until the booth stands, a second tap finds nothing that it could press.
void EquipView::slide() {
  bool isAvatar = viewMode == ViewMode::Avatar;
  if (isAvatar) paramCheckBtn->node().setActive(false);
  auto place = content.sdCharaBaes->localPosition();
  // isSliding and showContent look for the tween on this same node. The check button goes at the
  // start of the way in and returns only at the end of the way back.
  platform::Tween::value(
      content.sdCharaBaes, place.x, isAvatar ? avatarShift : 0,
      {.seconds = 0.25f,
       .ease = platform::Ease::OutCubic,
       .onEnd = {this, [this, isAvatar] { paramCheckBtn->node().setActive(!isAvatar); }}},
      {this, [this, place](float x) { content.sdCharaBaes->setLocalPosition({x, place.y, place.z}); }});
}

bool EquipView::isSliding() const { return platform::Tween::any(*content.sdCharaBaes); }

void EquipView::showMode() {
  bool isAvatar = viewMode == ViewMode::Avatar;
  content.equipRoot->setActive(!isAvatar);
  equipAvatar.Show(isAvatar);
  showAvatarStatus();
}

void EquipView::showAvatarStatus() {
  avatarChgBtn->SetTwoLineLabel(platform::format(
      "衣装：{0}\n{1}",
      selectData.avatarId == kOwnClothes ? "<color=#38c4ff>OFF</color>" : "<color=#ff2a6b>ON</color>",
      viewMode == ViewMode::Avatar ? "装備変更" : "アバター変更"));
  equipAvatar.Select(selectData.avatarId);
}

void EquipView::OnSetAvatar(int avatarId) {
  // A tap on the outfit that she has on already doesn't dress her again.
  if (std::exchange(selectData.avatarId, avatarId) != avatarId) CreateSDCharacter();
}

void EquipView::OnRequestChangeAvatar() {
  saveSelection();
  // This must come before SetViewMode, which would otherwise take the outfit off again. Only the
  // idol is stored for later, not the outfit.
  equipAvatarId = selectData.avatarId;
  SetViewMode(ViewMode::Equip);
}

}  // namespace Vexa::Scenes::Styling::Equip
