/*
 * Builds the buttons of an idol's contents tab from one table, kButtons, which holds the label,
 * the action and, for some, the flag in the server's reply that marks news. CreateTab makes the
 * buttons, Setup then names the idol and ShowNews lights the marks; buttons_ keeps the order of
 * the table, so one index serves for both. The actions change the scene or open a window for
 * idol_, and those for voices and appeals report through onSeen_ that the news has been looked at.
 */
#include "game/idols/contents_tab.h"

#include "framework/scene/manager.h"
#include "framework/sound/voice_player.h"
#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/data/context.h"
#include "game/data/idol_codes.h"
#include "game/data/skill_data.h"
#include "game/idols/records.h"
#include "game/idols/release_condition.h"
#include "game/idols/voice_window.h"
#include "game/ui/skills/choice_buttons.h"
#include "game/ui/skills/skill_window.h"
#include "platform/files/preferences.h"

namespace Vexa::Scenes::IdolInfo::UI {

using Common::UI::CommonButton::MenuButtonView;
using QRVFW::Scene::Manager;

// The order must match the places in btnBaseList. A row without a third entry has a null isNew and
// never gets a mark.
const ContentsTabList::ButtonKind ContentsTabList::kButtons[] = {
    {"ボイス", &ContentsTabList::openVoices, &News::is_badge_voice},
    {"フォトボックス", &ContentsTabList::openPhotoBox},
    {"フォトストーリー", &ContentsTabList::openPhotoStories, &News::is_badge_story},
    {"アイドルスキル", &ContentsTabList::openSkills},
    {"スペシャルアピール", &ContentsTabList::openAppeals, &News::is_badge_linkskill},
    {"実績", &ContentsTabList::openAchievements, &News::is_badge_recode},
    {"受賞履歴", &ContentsTabList::openAwards},
};

// To be called once: buttons_ is only added to, and its indices must stay those of kButtons.
void ContentsTabList::CreateTab(const TabVertical::Content& tabs, const ListContent& layout) {
  using Common::UI::CommonButton::ButtonManager;
  TabList::Create(tabs, layout);
  // Stops at the shorter of the two, so a layout with fewer places drops the last buttons.
  for (std::size_t i = 0; i < std::size(kButtons) && i < layout.btnBaseList.size(); ++i) {
    auto& kind = kButtons[i];
    // `kind` may be captured by reference because the table is static and outlives the buttons.
    auto button = ButtonManager::CreateButton(ButtonManager::Type::MenuGreen, "", layout.btnBaseList[i],
                                              {this, [this, &kind] {
                                                 Util::Sound::Player::PlayOk();
                                                 (this->*kind.act)();
                                               }});
    button->node().rect()->stretch();
    buttons_.push_back(button->component<MenuButtonView>());
    buttons_.back()->SetIcon(kind.label, {});
  }
}

// Call it after CreateTab, whose buttons are marked here. The empty news takes away the marks of
// the idol shown before until her own reply is passed to ShowNews.
void ContentsTabList::Setup(int idol, platform::Callback<> onSeen) {
  idol_ = idol;
  onSeen_ = std::move(onSeen);
  ShowNews({});
}

void ContentsTabList::ShowNews(const News& news) {
  bool isAny = false;
  for (std::size_t i = 0; i < buttons_.size(); ++i) {
    auto flag = kButtons[i].isNew;
    // The null test must come first, as a null member pointer can't be read through. With only
    // is_badge_story set, the third button and the tab are marked.
    bool isNew = flag && news.*flag;
    buttons_[i]->SetBadgeUpdate(isNew, false);
    isAny |= isNew;
  }
  tab->SetBadge(isAny);
}

// ---------------------------------------------------------------- her voice, photos and records

void ContentsTabList::openVoices() {
  Connection::Http::Request(::HttpRequest::Chara::CharaVoiceListRequest::Create(idol_),
                            {this, [this, idol = idol_](auto& reply, int, auto&) {
                               // Without a reply no window opens and the mark stays, so the player
                               // can try again.
                               if (!reply) return;
                               onSeen_();
                               QRVFW::CRI::Sound::Voice::Player::Stop();  // she may still be answering a tap
                               auto voices = Context::data().basedata()->GetVoiceBaseList();
                               // Compares with the idol captured when the request went out, since
                               // Setup may have changed idol_ before the reply came.
                               std::erase_if(voices, [idol](auto& voice) { return voice->chara != idol; });
                               ContentsDialog::UI::VoiceDialogView::Create(*reply, voices);
                             }});
}

void ContentsTabList::openPhotoBox() { Manager::ChangeScene("PhotoBox", std::to_string(idol_)); }

void ContentsTabList::openPhotoStories() {
  // The prefix goes before the number: idol 5 gives "photo_5", where the photo box gets a plain
  // "5".
  Manager::ChangeScene("EpisodeChapter", "photo_" + std::to_string(idol_));
}

void ContentsTabList::openAchievements() {
  using namespace Achievement;
  platform::Preferences::write(kSelectChara, idol_);
  // Turns the idol's number into a scroll position from 1 for the first to 0 for the last: if
  // kCount were 11, idol 6 would give 1 - 5/10 = 0.5. Both values are written before the change of
  // scene so that they are there when it opens.
  platform::Preferences::write(kCharaScroll, 1 - static_cast<float>(idol_ - 1) / (IdolCodes::kCount - 1));
  Manager::ChangeScene("Achievement", std::make_shared<Argument>(Argument{Argument::Idol}));
}

void ContentsTabList::openAwards() {
  using AwardsReceived::Argument;
  Manager::AddScene("AwardsReceived", std::make_shared<Argument>(Argument{Argument::Type::Idol, idol_}));
}

// ---------------------------------------------------------------- what she can do

// Nothing is chosen in these lists.
static void closeOnly(Common::UI::BaseWindow::ContentViewBase* window) {
  Common::UI::setChoiceButtons(window, false, {window, [] { Util::Sound::Player::PlayCancel(); }}, {});
}

void ContentsTabList::openSkills() {
  HttpRequest::Records<HttpRequest::Chara::SvCharaSkill> skills;
  for (auto& skill : CharaSkillData::getListByCharaId(idol_)) skills.push_back(skill->data);
  closeOnly(Common::UI::SkillWindow::View::Create("スキル一覧", skills).get());
}

// The server hears that the new ones have been seen; nobody waits for that.
void ContentsTabList::openAppeals() {
  Connection::Http::SendUnseen(::HttpRequest::Chara::CharaLinkSkillRequest::Create(idol_),
                               {this, [this](auto&, int, auto&) { onSeen_(); }});
  // The window opens without waiting for the reply. It is kept in appeals_ so that the callbacks
  // of its rows can close it.
  appeals_ = Common::UI::SpecialAppealWindow::View::Create("スペシャルアピール一覧", appeals(), -1, false);
  closeOnly(appeals_.get());
}

// All in which she takes part. Those that the player doesn't have yet tell how to get them.
Common::UI::SpecialAppealWindow::View::List ContentsTabList::appeals() {
  Common::UI::SpecialAppealWindow::View::List list;
  auto owned = LinkSkillData::getList();
  for (auto& base : Context::data().basedata()->GetLinsSkillBaseList()) {
    int members[] = {base->chara1, base->chara2, base->chara3, base->chara4, base->chara5};
    if (std::ranges::find(members, idol_) == std::end(members)) continue;
    auto skill = LinkSkillData::getByBaseId(base->id);
    // Ownership is decided by comparing the data of the skill with that of each one in the
    // player's list.
    bool isOwned = std::ranges::any_of(owned, [&](auto& own) { return own->data == skill->data; });
    // `base` is copied into the callback, which runs long after this loop has ended.
    auto tell = [this, base = base](int) {
      // Reads appeals_ only when called, because the list is built before the window that shows it
      // exists.
      auto leave = [this] {
        if (appeals_) appeals_->CloseWindow();
      };
      OpenReleaseCondition(base->open_condition, base->act, {this, leave});
    };
    // A skill that the player has gets an empty callback, so only the others lead to the release
    // condition.
    list.emplace_back(skill->data, !isOwned,
                      isOwned ? platform::Callback<int>() : platform::Callback<int>(this, tell));
  }
  return list;
}

}  // namespace Vexa::Scenes::IdolInfo::UI
