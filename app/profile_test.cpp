/*
 * Plays the whole game through the profile, the transfer of an account and the gallery. The tests
 * tap by path or by visible text, wait for the scene that should come, and compare what the screen
 * shows with what the server keeps. refuse(), alter() and allow() change how a request is
 * answered, so a failure and a later success can follow each other in one visit. switchOff() parts
 * one session from the next, which shows what was really kept. The social service and network are
 * global, so the fixture puts both back when a test ends.
 */
#include <set>

#include "app/testing/chapter_game.h"
#include "framework/account/login_manager.h"
#include "game/api/player/user.h"
#include "game/data/card_data.h"
#include "platform/services/device.h"
#include "platform/services/sharing.h"
#include "platform/ui/controls/input_field.h"
#include "server/social.h"

namespace {

using Login = QRVFW::Login::Manager;

class ProfileTest : public ChapterGame {
 protected:
  ~ProfileTest() override {
    platform::SocialLoginService::set(nullptr);
    server::socialNetwork() = {};
  }
  // Null while the profile screen isn't open.
  static platform::Ref<platform::Node> page(const std::string& path) {
    auto screen = platform::Node::any("ui_user_profile");
    return screen ? screen->find("pages/" + path) : nullptr;
  }
  // Reads the page without a check, so the profile has to be open and the path has to name an
  // input field.
  static std::string field(const std::string& path) {
    return page(path)->component<platform::InputField>()->text();
  }
  // Tapping gives the field the focus, selecting all lets the new text replace the old, and Enter
  // hands it in. The frames between let each input be taken before the next. A failed ASSERT
  // leaves just this function; the calling test runs on.
  static void rewrite(const char* path, const std::string& text) {
    ASSERT_TRUE(taps({path}));
    platform::InputFeed::key({.key = platform::EditKey::Key::SelectAll});
    frames(2);
    platform::InputFeed::text(text);
    frames(2);
    platform::InputFeed::key({.key = platform::EditKey::Key::Enter});
    frames(20);
  }
  void openProfile() {
    start();
    closeNews();
    ASSERT_TRUE(taps({"SubMenu/button", "text:プロフィール"}));
    ASSERT_TRUE(comes("UserProf"));
    closeNews();  // the guide of the first visit
  }
  // What a screen shows once before anything else.
  static void closeNews() {
    frames(60);
    // Taps only if there is something to close, so it can be called whether or not a guide has
    // come up.
    if (Driver::tappable("text:閉じる")) taps({"text:閉じる"});
    frames(30);
  }
};

TEST_F(ProfileTest, NamesAndCommentAreKept) {
  openProfile();
  rewrite("names/user", "かもめ");
  std::string comment;
  // Eleven characters nine times are 99, but 297 bytes in UTF-8, so a length counted in bytes
  // would come out three times too great.
  for (int i = 0; i < 9; ++i) comment += "潮のにおいが好きです。";
  rewrite("names/comment", comment);
  EXPECT_EQ(field("names/user"), "かもめ");
  shot("profile_names");

  // What can't stand goes back: a name that the server refuses, one that is too short, an empty one.
  rewrite("names/nick", "公式");
  ASSERT_TRUE(taps({"text:OK"}));
  frames(30);
  // The refused name is gone from the field and the one that stood there before is back.
  EXPECT_EQ(field("names/nick"), "プロデューサー");
  rewrite("names/user", "か");
  EXPECT_TRUE(shows("プレイヤー名は２文字以上で入力してください。"));
  ASSERT_TRUE(taps({"text:OK"}));
  EXPECT_EQ(field("names/user"), "かもめ");

  // A new session has to get the texts from what was saved, not from fields that are still open.
  // The refused names mustn't turn up there either.
  switchOff();
  openProfile();
  EXPECT_EQ(field("names/user"), "かもめ");
  EXPECT_EQ(field("names/comment"), comment);
  EXPECT_EQ(field("names/nick"), "プロデューサー");
}

TEST_F(ProfileTest, WithoutAProfileItLeadsBack) {
  // With no profile to show, closing the message has to lead to the main menu and not to an empty
  // screen.
  refuse("UserProfile.do");
  start();
  ASSERT_TRUE(taps({"text:閉じる", "SubMenu/button", "text:プロフィール"}));
  EXPECT_TRUE(shows("プロフィールを取得できませんでした。"));
  ASSERT_TRUE(taps({"text:閉じる"}));
  EXPECT_TRUE(comes("MainMenu"));
}

// A photo that hangs elsewhere changes places; what the server refuses goes back.
TEST_F(ProfileTest, FavouritePhotosAreChosen) {
  openProfile();
  ASSERT_TRUE(taps({"text:推しフォト"}));
  frames(30);
  shot("profile_photos");
  // Asks the server itself, so the tests compare what was kept and not what the screen claims.
  auto favourites = [] {
    std::vector<int> ids;
    auto reply = ask<::HttpRequest::User::UserProfileRequest>();
    for (auto& photo : reply->select_card) ids.push_back(photo->base_id);
    return ids;
  };
  auto before = favourites();
  auto choose = [](const char* place, const char* photo) {
    ASSERT_TRUE(taps({place}));
    frames(60);
    ASSERT_TRUE(taps({photo}));
    frames(60);
  };
  // Opens the list and closes it again without a choice, which leaves the favourites for the real
  // choice below.
  ASSERT_TRUE(taps({"photos/2"}));
  frames(90);
  shot("profile_photo_list");
  ASSERT_TRUE(taps({"text:閉じる"}));
  frames(30);
  choose("photos/2", "content/0/5");
  auto after = favourites();
  EXPECT_NE(after, before);
  // The lists are compared in order, so photos that trade places count as a change. The set has to
  // hold five all the same: a photo that was hung twice would leave four.
  EXPECT_EQ(std::set(after.begin(), after.end()).size(), 5u);

  // The title goes out by the same request as the photos. A refused photo that lingered on the
  // screen would be sent along with the title, and favourites() would then differ from before.
  refuse("CardSelectExec.do");
  choose("photos/3", "content/1/2");
  allow("CardSelectExec.do");
  rewrite("favourites/title", "しおみの五枚");
  EXPECT_EQ(favourites(), after);
  EXPECT_EQ(ask<::HttpRequest::User::UserProfileRequest>()->select_card_title, "しおみの五枚");

  // Forty frames between the finger's landing and lifting make this a long press, which opens the
  // photo's details where a tap would open the list.
  auto hold = [](const char* place) {
    using platform::Touch;
    auto point = Driver::tappable(place).value();
    platform::InputFeed::touch(1, Touch::Phase::Began, point);
    frames(40);
    platform::InputFeed::touch(1, Touch::Phase::Ended, point);
    frames(40);
  };
  // A photo that has bloomed shows either picture, if the server agrees.
  auto card = CardData::getByBaseId(after[1]);
  // Set in the game's own copy alone; the server hasn't been told that the photo has bloomed.
  card->data->evo = 1;
  auto detail = [] { return platform::Node::any("ui_photo_info_window"); };
  hold("photos/2");
  ASSERT_TRUE(detail());
  shot("photo_detail");
  ASSERT_TRUE(taps({"ui_photo_info_window/voice"}));
  // While the voice plays, the stop sign stands in place of the icon; a second tap brings the icon
  // back.
  EXPECT_TRUE(waitsFor("voice", [&] { return detail()->find("voice/stop")->active(); }));
  ASSERT_TRUE(taps({"ui_photo_info_window/voice"}));
  EXPECT_TRUE(detail()->find("voice/icon")->active());
  refuse("CardViewChange.do");
  ASSERT_TRUE(taps({"text:開花後"}));
  // The change shows at once. When the window has closed, the refusal has to have put the first
  // picture back.
  EXPECT_EQ(card->disp_type(), 1);
  ASSERT_TRUE(taps({"text:閉じる"}));
  frames(40);
  EXPECT_FALSE(detail());
  EXPECT_EQ(card->disp_type(), 0);
  // The code 0 is an answer of success, given in place of the server's own judgement.
  refuse("CardViewChange.do", 0);  // it agrees, whatever it knows of the photo
  hold("photos/2");
  ASSERT_TRUE(taps({"text:開花後"}));
  backKey(40);
  EXPECT_FALSE(detail());
  EXPECT_EQ(card->disp_type(), 1);

  ASSERT_TRUE(taps({"text:全画面表示"}));
  frames(60);
  shot("profile_full_screen");
  ASSERT_TRUE(taps({"favourites/tap"}));
  frames(30);
  shot("profile_photos_again");
}

TEST_F(ProfileTest, ARefusedFirstTitleGoesAgain) {
  // Empties the title in the reply, as if none had been chosen yet. If the reply didn't hold this
  // title, find() would return npos and replace() would throw.
  alter("UserProfile.do", [](std::string reply) {
    std::string title = "お気に入りのフォト";
    return reply.replace(reply.find(title), title.size(), "");
  });
  refuse("CardSelectExec.do");
  openProfile();
  ASSERT_TRUE(taps({"text:推しフォト"}));
  rewrite("favourites/title", "しおみの五枚");
  // With no earlier title to go back to, the refused one has to leave the field empty.
  EXPECT_EQ(field("favourites/title"), "");
}

TEST_F(ProfileTest, ATransferCodeBringsTheAccountToAnotherDevice) {
  openProfile();
  ASSERT_TRUE(taps({"text:引き継ぎ\nID確認"}));
  frames(30);
  shot("profile_producer");
  EXPECT_TRUE(page("producer/ways/password/unset")->active());

  ASSERT_TRUE(taps({"birthday/set/ui_btn_m_white/btn_anim_root"}));
  frames(30);
  // With nothing entered yet there is nothing to decide.
  EXPECT_FALSE(Driver::tappable("text:決定"));
  // It stays for good: the player hears of every change, and is asked.
  types("ui_entry_birth/month", "13");
  EXPECT_TRUE(shows("13月は、カレンダーにありません。\n12月に直しました"));
  shot("profile_no_such_day");
  ASSERT_TRUE(taps({"text:閉じる"}));
  types("ui_entry_birth/day", "9");
  shot("profile_birthday");
  // Cancelling by the button and leaving by the back key have to do the same: nothing is
  // registered, and the day stays in its field for another try.
  for (const char* no : {"text:キャンセル", ""}) {
    ASSERT_TRUE(taps({"text:決定"}));
    EXPECT_TRUE(shows("誕生日を12月9日で登録しますか？"));
    shot("profile_birthday_question");
    *no ? void(taps({no})) : backKey();
    frames(30);
    EXPECT_EQ(platform::Node::any("ui_entry_birth")->find("day")->component<platform::InputField>()->text(),
              "9");
  }
  ASSERT_TRUE(taps({"text:決定", "text:OK"}));
  frames(30);
  // Once registered, the birthday is shown as known and the button for setting it is gone.
  EXPECT_TRUE(page("producer/deeds/birthday/known")->active());
  EXPECT_FALSE(page("producer/deeds/birthday/set")->active());

  ASSERT_TRUE(taps({"password/button/ui_btn_m_white/btn_anim_root"}));
  ASSERT_TRUE(comes("UserProf.RegistTransferWindow"));
  frames(30);
  shot("profile_transfer");
  ASSERT_TRUE(taps({"text:IDコピー", "text:閉じる"}));
  EXPECT_EQ(platform::DeviceService::get().clipboard(), Login::TransferId());

  auto open = [](const std::string& password) {
    ASSERT_TRUE(taps({"password/set/ui_btn_m_blue/btn_anim_root"}));
    frames(30);
    types("ui_regist_password_window/password", password);
    frames(4);
  };
  // types() adds to what stands in the field, so the window first holds 4 letters and then 14.
  // Both lengths keep the button from being tapped, while the 6 of the password used below are
  // enough.
  open("kamo");
  shot("profile_password");
  EXPECT_FALSE(Driver::tappable("row_2/right"));
  types("ui_regist_password_window/password", "mekamome88");  // 14 in all
  EXPECT_FALSE(Driver::tappable("row_2/right"));
  ASSERT_TRUE(taps({"text:キャンセル"}));
  frames(30);

  refuse("common/AccountTransferPasswordRegist.do", 105);
  open("kamome");
  ASSERT_TRUE(taps({"row_2/right"}));
  EXPECT_TRUE(shows("引き継ぎパスワード登録失敗"));
  ASSERT_TRUE(taps({"text:OK"}));
  // The refused try doesn't use up the one registration of the day, so the same password goes
  // through now.
  allow("common/AccountTransferPasswordRegist.do");
  open("kamome");
  ASSERT_TRUE(taps({"row_2/right"}));
  EXPECT_TRUE(shows("引き継ぎパスワード登録完了"));
  ASSERT_TRUE(taps({"text:OK"}));

  // One a day; the player is asked first.
  open("umineko");
  ASSERT_TRUE(taps({"row_2/right"}));
  EXPECT_TRUE(shows("再設定を行うと、"));
  shot("profile_password_again");
  // Closing the question leads back to the entry, where the button asks once more. The next tap on
  // the same path confirms, and then the server's limit of one a day answers.
  ASSERT_TRUE(taps({"text:閉じる", "row_2/right"}));
  frames(30);
  ASSERT_TRUE(taps({"row_2/right"}));
  EXPECT_TRUE(shows("引き継ぎパスワード登録失敗\n\nコードの発行は1日1回までです。"));
  ASSERT_TRUE(taps({"text:OK"}));
  frames(30);
  shot("profile_transfer_set");
  ASSERT_TRUE(taps({"text:閉じる"}));
  ASSERT_TRUE(comes("UserProf"));
  EXPECT_TRUE(page("producer/ways/password/set")->active());
  // Read before the game is switched off, as the next session starts as another device.
  std::string account = Login::Account(), id = Login::TransferId();
  switchOff();

  switchOn("new");
  ASSERT_TRUE(taps({"picture", "text:引き継ぎ", "text:引き継ぎコード入力"}));
  frames(30);
  types("ui_transfer_window/id", id);
  // The second password was refused, so the first one still opens the account.
  types("ui_transfer_window/password", "kamome");
  ASSERT_TRUE(taps({"text:引き継ぐ", "text:OK"}));
  ASSERT_TRUE(comes("Title"));
  EXPECT_EQ(Login::Account(), account);
}

// A social network with one member.
class Network final : public platform::SocialLogin {
 public:
  // Stands in for a real login: logging in is answered later and not from within the call, and a
  // session lasts until logOut().
  void start(const std::string&, const std::string&) override {}
  const Session* session() override { return session_ ? &*session_ : nullptr; }
  void logIn(std::function<void(const Session&)> done,
             std::function<void(int, const std::string&)> failed) override {
    // The work holds a bare pointer to this object, which therefore has to live until the work has
    // run. Whether the network is open is looked up then, not when logIn() was called.
    platform::Outside::post([this, done = std::move(done), failed = std::move(failed)] {
      if (!isOpen) return failed(32, "closed");
      session_ = Session{.userId = 88, .token = "the member's own"};
      done(*session_);
    });
  }
  void logOut() override { session_.reset(); }
  // Static because the service takes ownership of the object; the test can still open the network
  // without a pointer to it.
  static inline bool isOpen = false;

 private:
  std::optional<Session> session_;
};

TEST_F(ProfileTest, ASocialAccountBringsTheAccountToAnotherDevice) {
  platform::SocialLoginService::set(std::make_unique<Network>());
  openProfile();
  ASSERT_TRUE(taps({"text:引き継ぎ\nID確認", "twitter/button/ui_btn_m_white/btn_anim_root"}));
  ASSERT_TRUE(comes("UserProf.RegistTwitterWindow"));
  ASSERT_TRUE(taps({"text:登録する"}));
  // Three stages follow. Here the login itself fails on the device; next it succeeds but the
  // server can't tell whose token it is; at last the server can look the token up and registers
  // the member.
  EXPECT_TRUE(shows("Twitter連携できませんでした。"));
  ASSERT_TRUE(taps({"text:OK"}));

  // Whose session it is only the network can tell the server.
  Network::isOpen = true;
  ASSERT_TRUE(taps({"text:登録する"}));
  EXPECT_TRUE(shows("Twitter登録失敗"));
  ASSERT_TRUE(taps({"text:OK"}));
  server::socialNetwork().userOf = [](const std::string& token) {
    return token == "the member's own" ? std::optional<std::int64_t>(88) : std::nullopt;
  };
  ASSERT_TRUE(taps({"text:登録する"}));
  EXPECT_TRUE(shows("Twitter登録完了"));
  ASSERT_TRUE(taps({"text:OK"}));
  frames(30);
  shot("profile_twitter");
  ASSERT_TRUE(taps({"text:閉じる"}));
  ASSERT_TRUE(comes("UserProf"));
  EXPECT_TRUE(page("producer/ways/twitter/set")->active());
  std::string account = Login::Account();
  switchOff();

  switchOn("new");
  // The social service stays set across the change of device, so the new one meets the same member
  // and finds the account by it.
  ASSERT_TRUE(taps({"picture", "text:引き継ぎ", "text:Twitter引き継ぎ", "text:OK"}));
  ASSERT_TRUE(comes("Title"));
  EXPECT_EQ(Login::Account(), account);
}

TEST_F(ProfileTest, MoviesAreFetchedPlayedAndDeleted) {
  start();
  ASSERT_TRUE(taps({"text:閉じる", "SubMenu/button", "text:ギャラリー"}));
  ASSERT_TRUE(comes("Gallery"));
  frames(60);
  shot("gallery");
  ASSERT_TRUE(taps({"ui_cell_gallery_movie/middle"}));
  frames(60);
  shot("gallery_movie");
  // What hasn't been fetched can't be deleted. The button's absence is checked again after the
  // deletion.
  EXPECT_FALSE(Driver::tappable("text:ムービー削除"));
  ASSERT_TRUE(taps({"text:再生", "text:キャンセル"}));
  // The download now fails, and the same dialog has to offer another try that works once the files
  // are there again.
  offer(false);
  ASSERT_TRUE(taps({"text:再生", "text:開始"}));
  EXPECT_TRUE(waitsFor("error", [] { return shows("データダウンロードエラー"); }));
  offer(true);
  ASSERT_TRUE(taps({"text:リトライ"}));
  ASSERT_TRUE(waitsFor("movie", [] { return platform::Node::any("CRIMovieCanvas") != nullptr; }));
  frames(200);
  shot("gallery_playing");
  // The first tap on the running movie brings up a question; agreeing to it ends the movie before
  // its time.
  ASSERT_TRUE(taps({"CRIMovieCanvas/tap", "text:OK"}));
  ASSERT_TRUE(waitsFor("end", [] { return platform::Node::any("CRIMovieCanvas") == nullptr; }));

  ASSERT_TRUE(taps({"ui_cell_gallery_movie/middle", "text:ムービー削除"}));
  frames(30);
  shot("gallery_delete");
  ASSERT_TRUE(taps({"text:OK"}));
  frames(30);
  EXPECT_FALSE(Driver::tappable("text:ムービー削除"));
  // Playing asks for the download again, which shows that the files are really gone.
  ASSERT_TRUE(taps({"text:再生", "text:キャンセル", "text:閉じる", "bar/line/back"}));
  EXPECT_TRUE(comes("MainMenu"));
}

}  // namespace
