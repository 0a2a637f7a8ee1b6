/*
 * Moves the server's clock from day to day and checks which login cards come, in what order, and
 * how they are closed. The clock's lead is shared by the whole process, so the fixture puts it
 * back after each test. A test sets the time and switches the bonus on before it starts the game,
 * then takes the cards one by one until the home screen is there.
 */
#include "app/testing/chapter_game.h"
#include "framework/sound/voice_player.h"
#include "game/api/player/home.h"
#include "game/api/player/present.h"

namespace {

using ::HttpRequest::Home::HomeRequest;

// The cards with which a day begins.
class LoginBonusTest : public ChapterGame {
 protected:
  // In milliseconds, like the server's clock: 86,400,000.
  static constexpr std::int64_t kDay = 24 * 60 * 60 * 1000;
  LoginBonusTest() { clockBefore_ = server::clockLead; }
  ~LoginBonusTest() override { server::clockLead = clockBefore_; }

  static bool isOpen(const char* card) {
    return platform::Node::any("ui_login_bonus_" + std::string(card)) != nullptr;
  }
  // The game is started anew, as on a later day. The bonus has to be on before start().
  void comeBack() {
    switchOff();
    hasLoginBonus = true;
    start();
  }
  // なのか's, the next one.
  static void awaitBirthday() {
    platform::DateTime day = platform::dateTime(server::now());
    // Month and day are compared as one number: 3 May is 503, not below 427, so the year goes up
    // by one, while 26 April is 426 and stays in this year. On the day itself the next year is
    // taken, so the clock only goes forward.
    day = {day.year + (day.month * 100 + day.day >= 427), 4, 27, 12};
    server::clockLead += platform::unixMilliseconds(day) - server::now();
  }
  // Waits for the prize of a card, and lets both go.
  static void collect(const char* card, const std::string& picture) {
    // Many tests come through here, so a failure names its card.
    SCOPED_TRACE(card);
    ASSERT_TRUE(waitsFor(card, [&] { return isOpen(card); }));
    ASSERT_TRUE(waitsFor("the prize", [] { return count("報酬獲得") > 0; }));
    frames(20);
    shot(picture + "_prize");
    // The prize lies over the card, and the way on is awaited only after it is closed.
    ASSERT_TRUE(taps({"text:閉じる"}));
    ASSERT_TRUE(waitsFor("the way on", [] { return Driver::tappable("next/button").has_value(); }));
    frames(20);
    shot(picture);
    ASSERT_TRUE(taps({"next/button"}));
    ASSERT_TRUE(waitsFor("the end", [&] { return !isOpen(card); }));
  }
  static void expectHome() {
    EXPECT_TRUE(waitsFor("the home screen", [] { return platform::Node::any("ui_home_top") != nullptr; }));
    EXPECT_EQ(scene(), "Home");
  }

 private:
  std::int64_t clockBefore_;
};

TEST_F(LoginBonusTest, ANewPlayerGetsTwoCards) {
  using Voice = QRVFW::CRI::Sound::Voice::Player;
  hasLoginBonus = true;
  start();
  ASSERT_TRUE(waitsFor("the sheet", [] { return isOpen("daily"); }));
  // The greeting may be on either of the two players.
  EXPECT_TRUE(waitsFor("a voice", [] { return Voice::IsPlaying(0) || Voice::IsPlaying(1); }));
  shot("login_day_greeting");
  platform::InputFeed::tap({600, 700});  // too early
  backKey(20);
  EXPECT_TRUE(isOpen("daily"));
  collect("daily", "login_day");
  ASSERT_TRUE(waitsFor("the card", [] { return isOpen("universal"); }));
  // The greeting has to be over when the second card is there, or it would talk into it.
  EXPECT_FALSE(Voice::IsPlaying(0) || Voice::IsPlaying(1));
  collect("universal", "login_start");
  expectHome();
  // One present for each of the two cards.
  EXPECT_EQ(ask<::HttpRequest::Present::PresentListRequest>()->count, 2);
}

TEST_F(LoginBonusTest, RecordsFullWeeksAndMonths) {
  start();
  server::clockLead += kDay;
  // The second day passes with a request alone, without the game being started again. The third
  // one is then seen on the screen.
  ask<HomeRequest>();
  server::clockLead += kDay;
  comeBack();
  ASSERT_TRUE(waitsFor("the record", [] { return count("実績達成") > 0; }));
  frames(20);
  shot("login_record");
  backKey(20);
  collect("daily", "login_record_day");
  // Days 4 to 6 are only asked for, each by itself so that none is left out of the row. Day 7 is
  // the one that is looked at.
  for (int day = 4; day < 7; ++day) {
    server::clockLead += kDay;
    ask<HomeRequest>();
  }
  server::clockLead += kDay;
  comeBack();
  collect("daily", "login_full_week");
  // In the same way days 8 to 19 pass unseen, and day 20 brings the second card as well.
  for (int day = 8; day < 20; ++day) {
    server::clockLead += kDay;
    ask<HomeRequest>();
  }
  server::clockLead += kDay;
  comeBack();
  collect("daily", "login_again");
  collect("universal", "login_month");
  expectHome();
}

TEST_F(LoginBonusTest, BirthdaysAreCelebrated) {
  // Before the start, so that the first home screen already falls on the birthday.
  awaitBirthday();
  hasLoginBonus = true;
  start();
  collect("daily", "login_birthday_morning");
  collect("universal", "login_birthday_start");
  collect("birthday", "login_birthday");
  expectHome();
}

TEST_F(LoginBonusTest, ADayMayBeginOnTheHomeScreen) {
  hasLoginBonus = true;
  start();
  collect("daily", "login_evening");
  collect("universal", "login_evening_start");
  expectHome();
  server::clockLead += kDay;
  ASSERT_TRUE(taps({"text:閉じる", "text:プレゼント", "text:すべて受け取る"}));
  ASSERT_TRUE(waitsFor("the new day", [] {
    for (const char* what : {"text:OK", "text:閉じる"})
      if (Driver::tappable(what)) return taps({what}), false;
    return isOpen("daily");
  }));
  backKey(20);  // isn't meant for the screen below
  EXPECT_EQ(scene(), "Home");
  collect("daily", "login_midnight");
  expectHome();
}

// Names that this version doesn't know, and cards that don't fit.
TEST_F(LoginBonusTest, WithoutPicturesTheDayBeginsAllTheSame) {
  awaitBirthday();
  // In place before the start, because the cards come with the home screen's reply.
  alter("Home.do", [](std::string reply) {
    const std::pair<std::string, std::string> changes[] = {{"img_login_", "img_none_"},
                                                           {"loginvoice_", "novoice_"},
                                                           {"\"chara_id1\":", "\"chara_id1\":99"},
                                                           {"\"chara_id\":10", "\"chara_id\":99"},
                                                           {"\"today\":1", "\"today\":12"}};
    for (auto& [from, to] : changes)
      for (std::size_t at = 0; (at = reply.find(from, at)) != std::string::npos; at += to.size())
        reply.replace(at, from.size(), to);
    return reply;
  });
  hasLoginBonus = true;
  start();
  for (const char* card : {"daily", "universal"}) {
    ASSERT_TRUE(waitsFor(card, [&] { return isOpen(card); }));
    ASSERT_TRUE(waitsFor("the way on", [] { return Driver::tappable("next/button").has_value(); }));
    frames(10);
    shot("login_bare_" + std::string(card));
    // Once the way on can be tapped, the back key closes a card too. Earlier it does nothing, as
    // the first test shows.
    backKey(20);
    EXPECT_TRUE(waitsFor("the end", [&] { return !isOpen(card); }));
  }
  collect("birthday", "login_bare_birthday");
  expectHome();
}

}  // namespace
