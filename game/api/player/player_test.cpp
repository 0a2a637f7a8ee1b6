/*
 * Pins down the path, parameters and key of the player requests in one test, one call for each
 * request type. The expected text is written out by hand, so a renamed, dropped or reordered field
 * shows up as a difference. The story requests aren't among them. A request added to one of the
 * included headers is covered only once it has a line here.
 */
#include "game/api/testing/endpoint_test.h"

#include "game/api/player/card.h"
#include "game/api/player/gacha.h"
#include "game/api/player/home.h"
#include "game/api/player/idol_info.h"
#include "game/api/player/menu.h"
#include "game/api/player/present.h"
#include "game/api/player/service.h"
#include "game/api/player/shop.h"
#include "game/api/player/styling.h"
#include "game/api/player/user.h"

namespace HttpRequest {
namespace {

// The expected values count up through the fields: the first number is 1, the second 2, and a
// string gets a t before its number. Two fields that were swapped would therefore show, even if
// they have the same type.
TEST(PlayerEndpointsTest, RequestsAndRepliesKeepTheirFormat) {
  // A call with a path alone stands for a request without parameters and with the usual key.
  expectEndpoint<Home::HomeRequest>("Home.do");
  expectEndpoint<Home::GetHomeInfoRequest>("GetHomeInfo.do");
  // The third argument has to match the key in the request's kInfo. It is given just for requests
  // that name Key::Default there.
  expectEndpoint<Home::PreLoadRequest>("PreLoad.do", "account=t1", Key::Default);
  // The empty text is needed here only to reach the third argument; this request has no
  // parameters.
  expectEndpoint<Home::GetLandInfoRequest>("GetLandInfo.do", "", Key::Default);
  expectEndpoint<Home::MissionListRequest>("MissionList.do");
  expectEndpoint<Home::MissionResultRequest>("MissionResult.do", "id=1&time_idx=2");
  expectEndpoint<Home::MissionResultAllRequest>("MissionResultAll.do", "tab=1");
  expectEndpoint<Home::RecodeListRequest>("RecodeList.do");
  expectEndpoint<Home::RecodeResultRequest>("RecodeResult.do", "id=1&time_idx=2");
  expectEndpoint<Home::RecodeResultAllRequest>("RecodeResultAll.do", "tab=1&chara_id=2");
  expectEndpoint<User::UserDataRequest>("UserData.do");
  // Six fields, five of them strings: icon_id is a number, so it appears as 6 without the t, and
  // the count still runs on.
  expectEndpoint<User::UserProfileRequest>(
      "UserProfile.do", "first_name=t1&last_name=t2&nick_name=t3&user_name=t4&profile=t5&icon_id=6");
  // Card and evo alternate, so the order matters: the pair for the third card is 6 and 7, not two
  // neighbours from separate lists.
  expectEndpoint<User::CardSelectExecRequest>(
      "CardSelectExec.do",
      "title=t1&card1_id=2&evo1=3&card2_id=4&evo2=5&card3_id=6&evo3=7&card4_id=8&evo4=9&card5_id=10&evo5=11");
  expectEndpoint<User::AccountTransferInfoRequest>("AccountTransferInfo.do");
  expectEndpoint<User::AccountProfileRequest>("AccountProfile.do", "account=t1", Key::Default);
  expectEndpoint<User::ProducerAwardListRequest>("ProducerAwardList.do");
  // use_uniq_id is second and a 64-bit value, so it gets 5000000000 plus 2. That is more than 32
  // bits can hold; cut down to them, it would come out as 705032706 and the test would fail.
  expectEndpoint<User::UserTimeRecoveryRequest>("UserTimeRecovery.do",
                                                "stamina_flg=1&use_uniq_id=5000000002&use_cp=3&sp_use_num=4");
  expectEndpoint<Menu::MenuRequest>("Menu.do");
  expectEndpoint<Menu::GalleryRequest>("Gallery.do");
  expectEndpoint<Menu::GallerySelectRequest>("GallerySelect.do", "id=1");
  expectEndpoint<Menu::SupportRequest>("Support.do");
  expectEndpoint<Tutorial::TutorialStatusRequest>("TutorialStatus.do");
  expectEndpoint<Tutorial::SetTutorialFlagRequest>("SetTutorialFlag.do", "flag_id=1&flag_val=2");
  expectEndpoint<Tutorial::RegistUserInfoRequest>("RegistUserInfo.do",
                                                  "first_name=t1&last_name=t2&nick_name=t3&user_name=t4");
  expectEndpoint<Tutorial::RegistUserBirthdayRequest>("RegistUserBirthday.do", "birth_month=1&birth_date=2");
  expectEndpoint<Tutorial::CharaSelectInfoRequest>("CharaSelectInfo.do");
  expectEndpoint<Tutorial::CharaSelectRequest>("CharaSelect.do", "chara_id=1");
  expectEndpoint<Chara::CharacterListRequest>("CharacterList.do");
  // The key is base_id here, though the calls below for one idol use chara_id.
  expectEndpoint<Chara::CharaInfoRequest>("CharaInfo.do", "base_id=1");
  expectEndpoint<Chara::CharaUnitListRequest>("CharaUnitList.do");
  expectEndpoint<Chara::CharaAwardListRequest>("CharaAwardList.do", "chara_id=1");
  expectEndpoint<Chara::UnitAwardListRequest>("UnitAwardList.do", "unit_id=1");
  expectEndpoint<Chara::CharaLinkSkillRequest>("CharaLinkSkill.do", "chara_id=1");
  expectEndpoint<Chara::CharaVoiceListRequest>("CharaVoiceList.do", "chara_id=1");
  expectEndpoint<Chara::CharaVoicePlayRequest>("CharaVoicePlay.do", "chara_id=1&voice_id=2");
  expectEndpoint<Chara::StyleTopRequest>("StyleTop.do");
  expectEndpoint<Chara::StyleEquipInfoRequest>("StyleEquipInfo.do");
  expectEndpoint<Chara::StyleListRequest>("StyleList.do");
  expectEndpoint<Chara::StyleMergeRequest>("StyleMerge.do");
  expectEndpoint<Chara::StyleMergeExecRequest>("StyleMergeExec.do", "style_id=1&level=2");
  expectEndpoint<Chara::CharaCostumeRequest>("CharaCostume.do");
  // Costume first and idol second, the reverse of the next call. The numbers follow each request's
  // own order, so the two lines mustn't be made alike.
  expectEndpoint<Chara::CharaCostumeEditRequest>("CharaCostumeEdit.do", "costume_id=1&chara_id=2");
  expectEndpoint<Chara::CharaCostumeSelectRequest>("CharaCostumeSelect.do", "chara_id=1&costume_id=2");
  expectEndpoint<Card::CardListRequest>("CardList.do");
  expectEndpoint<Card::CardTopRequest>("CardTop.do");
  // An array is filled with two elements, and each is sent with the key again and takes a number
  // of its own.
  expectEndpoint<Card::CardBoxRequest>("CardBox.do", "chara_list=1&chara_list=2");
  expectEndpoint<Card::CardAlbumRequest>("CardAlbum.do");
  expectEndpoint<Card::CardEpisodeRequest>("CardEpisode.do", "card_id=1&episode_rank=2");
  expectEndpoint<Card::CardEvoRequest>("CardEvo.do");
  expectEndpoint<Card::CardEvoExecRequest>("CardEvoExec.do", "card_id=1");
  expectEndpoint<Card::CardMergeExecRequest>("CardMergeExec.do", "card_id=1&up_level=2");
  expectEndpoint<Card::CardViewChangeRequest>("CardViewChange.do", "card_id=1&pict_type=2");
  // Shows how an array moves the count: select_card_ids uses up 3 and 4, so the name after it is
  // t5 and set_main is 6.
  expectEndpoint<Deck::DeckCardChangeRequest>(
      "DeckCardChange.do", "chara_id=1&deck_idx=2&select_card_ids=3&select_card_ids=4&name=t5&set_main=6");
  expectEndpoint<Gacha::GachaRequest>("Gacha.do");
  expectEndpoint<Gacha::GachaExecRequest>("GachaExec.do", "id=1&first=2&multi=3&again=4");
  // Both values are set here only to check the format; the two fields stand for opposite decisions
  // in real use.
  expectEndpoint<Gacha::GachaRedrawRequest>("GachaRedraw.do", "is_ok=1&is_redraw=2");
  expectEndpoint<Gacha::GachaHistoryRequest>("GachaHistory.do", "page=1");
  expectEndpoint<ItemShop::ShopRequest>("Shop.do");
  expectEndpoint<ItemShop::ItemShopListRequest>("ItemShopList.do", "id=1");
  expectEndpoint<ItemShop::ItemShopTabListRequest>("ItemShopTabList.do", "id=1");
  expectEndpoint<ItemShop::ItemShopExecRequest>("ItemShopExec.do", "id=1");
  expectEndpoint<Item::ItemListRequest>("ItemList.do");
  // Again a 64-bit id, this time in first place, hence the 1 at its end.
  expectEndpoint<Item::UseItemRequest>("UseItem.do", "use_uniq_id=5000000001");
  expectEndpoint<CpShop::CpShopListRequest>("CpShopList.do", "platform=1&store=2");
  // product_id is a string while platform and store are numbers, so only the third value has the
  // t.
  expectEndpoint<CpShop::CpShopExecRequest>("CpShopExec.do", "platform=1&store=2&product_id=t3");
  expectEndpoint<Recovery::ShopRecoveryListRequest>("ShopRecoveryList.do", "stamina_flg=1");
  expectEndpoint<Present::PresentListRequest>("PresentList.do");
  expectEndpoint<Present::PresentLogRequest>("PresentLog.do", "page=1");
  // Joins both cases, an array of 64-bit ids: the key is repeated, and each element has its own
  // large number.
  expectEndpoint<Present::PresentRecvRequest>("PresentRecv.do",
                                              "present_id=5000000001&present_id=5000000002");
  expectEndpoint<Present::PresentRecvAllRequest>("PresentRecvAll.do");
  // Parameters and the default key together, as with PreLoad above.
  expectEndpoint<Service::EchoRequest>("Echo.do", "sleep=1&mes=t2", Key::Default);
  expectEndpoint<Service::ServiceInfoRequest>("ServiceInfo.do", "", Key::Default);
}

}  // namespace
}  // namespace HttpRequest
