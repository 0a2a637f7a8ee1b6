#pragma once

#include <memory>
#include <string>

#include "framework/ui/manager.h"
#include "game/api/player/home.h"
#include "game/common/event_receiver.h"
#include "game/data/prize_data.h"
#include "game/ui/items/check_window.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/image.h"

namespace Vexa::Common::UI::LoginBonus {

// A card over the whole screen, with which a day begins. It comes in once its pictures are there, stamps the
// day, shows what it brings, and goes with a tap. The server has put the prize into the present box already.
class LoginCard : public platform::Component {
 public:
  using Closed = platform::Callback<>;
  using Card = platform::Shared<::HttpRequest::Home::SvAddLoginBonus>;
  FIELDS(root_anim, root_anim_event, tap_button, tap_hint)

  void update() override;
  void destroy() override;

 protected:
  using Node = platform::Node;
  using Prize = std::shared_ptr<PrizeData>;
  using SvPrize = platform::Shared<::HttpRequest::Util::SvPrize>;

  // It is still unseen; `start` lets it come in.
  template <class T>
  static platform::Ref<T> make(const std::string& loadGroup) {
    auto card = QRVFW::uGUI::Manager::Create<T>(T::kTemplate,
                                                {.group = T::GroupName, .layer = QRVFW::uGUI::Layer::System});
    if (card) card->LoadGroupName = loadGroup;
    return card;
  }
  void start(const char* group, Closed closed);
  virtual bool isReady() const { return is_initialized; }
  // Called when it has come in.
  virtual void entered() {}
  void allowTap();

  // None, like the icon of one that is missing, for a prize that the server left out.
  static Prize prizeOf(const SvPrize& prize) { return prize ? std::make_shared<PrizeData>(prize) : nullptr; }
  static platform::Ref<Node> addIcon(const platform::Ref<Node>& place, const Prize& prize);
  // Nothing to show counts as closed.
  void showReward(const Prize& prize, Closed closed);

  platform::Ref<platform::Animator> root_anim;
  platform::Ref<Animation::EventReceiver> root_anim_event;
  platform::Ref<platform::Button> tap_button;
  platform::Ref<Node> tap_hint;        // says that a tap leads on
  platform::Ref<Item::View> get_view;  // what tells about a prize, while it is open
  std::string LoadGroupName;
  bool is_initialized = false;

 private:
  void Out(const char* group, const Closed& closed);
  bool isStarted_ = false, hasEntered_ = false;
};

// A card with a picture, on which a stamp falls.
class PictureCard : public LoginCard {
 public:
  FIELDS_AFTER(LoginCard, top_image)

 protected:
  template <class T>
  static platform::Ref<T> open(const Card& card, const std::string& loadGroup, Closed closed) {
    auto view = make<T>(loadGroup);
    if (!view) return closed(), nullptr;
    PictureCard& made = *view;
    made.Setup(*card);
    made.start(T::GroupName, std::move(closed));
    return view;
  }
  virtual void Setup(const ::HttpRequest::Home::SvAddLoginBonus& card) = 0;
  // The card waits for it, unless it can't be had.
  void loadTopImage(const std::string& file);
  // Each is an animated object in a cell: the stamp of a day, or the mark of the next one.
  static platform::Ref<platform::Animator> place(const char* path, const platform::Ref<Node>& cell);
  static constexpr const char* kStamp = "Prefabs/Scenes/Home/UI/ui_login_bonus_stamp";
  static constexpr const char* kNext = "Prefabs/Scenes/Home/UI/ui_login_bonus_next";
  // The day's stamp; `stamped` follows its animation.
  void placeTodaysStamp(const platform::Ref<Node>& cell, platform::Callback<> stamped);
  // The stamp falls; without a cell for it the prize shows at once.
  void entered() override;
  void showTodaysReward() {
    showReward(today_prize, {this, [this] { allowTap(); }});
  }

  Prize today_prize;

 private:
  platform::Ref<platform::RawImage> top_image;
  platform::Ref<platform::Animator> get_anim;
};

}  // namespace Vexa::Common::UI::LoginBonus
