/*
 * Groups integer constants for result codes, kinds and ids under struct names. Nothing runs here
 * and no state is kept; the values are known at compile time, so they can stand in case labels and
 * need no definition in a source file. All are int, so the compiler accepts a constant from the
 * wrong struct. Result codes are split over two structs named ResCode, one in each namespace, and
 * a number may have to be looked up in both.
 */
#pragma once

// The numbers that client and server share. The server fixes names and values, odd spellings included.

namespace QRVFW::Server {

// Result codes of the game's own requests.
struct ResCode {
  // The game's codes start at 10000, above the common ones in Common::Server::ResCode with one
  // exception: 50201 belongs to that struct. A test such as code >= 10000 would count it as the
  // game's own.
  static constexpr int ILLEGAL_ARGUMENT = 10000, DATA_NOT_EXIST = 10001, LOCK_ERR = 10002,
                       SERVICE_END = 10035;
  static constexpr int ERR_CHAPTER_ENOUGH_POINT = 20000, ERR_CHAPTER_NOT_FOUND = 20001,
                       ERR_CHAPTER_NOT_START = 20002, ERR_CHAPTER_ALREADY_START = 20003,
                       ERR_CHAPTER_NOT_OPEN = 20004, ERR_CHAPTER_OUT_PERIOD = 20005,
                       ERR_CHAPTER_INVALID_CHOICE = 20011, ERR_CHAPTER_EVENT_NOT_START = 20012,
                       ERR_CHAPTER_EVENT_NOT_END = 20013, ERR_CHAPTER_EVENT_INVALID_ID = 20014,
                       ERR_CHAPTER_INVALID_START_ID = 20015, ERR_CHAPTER_INVALID_CONDITION = 20016,
                       ERR_CHAPTER_NO_RANDOM_STORY = 20017, ERR_CHAPTER_OVER_SIZE_IN_DECK = 20100,
                       ERR_CHAPTER_INVALID_USE_ITEM_TIME = 20200, ERR_CHAPTER_USE_SAME_ITEM = 20201,
                       ERR_CHAPTER_ALREADY_USE_ROUTE_ITEM = 20202;
  static constexpr int USER_BIRTHDAY_INVALID = 40000;
  // ERR_OUT_OF_TERM does not cover the other term errors: missions (110001), the shop (120000) and
  // home presents (150001) have numbers of their own.
  static constexpr int ERR_OUT_OF_TERM = 140000, ERR_OUT_OF_TERM_CHAPTER = 140001;
  // Each name field has its own code, so the number alone tells which entry was refused: 60001 for
  // the first name, 60002 for the last. The profile code is 61001, so a range from 60001 to 60004
  // misses it.
  static constexpr int REGIST_FIRST_NAME_NG_WORD = 60001, REGIST_LAST_NAME_NG_WORD = 60002,
                       REGIST_NICK_NAME_NG_WORD = 60003, REGIST_USER_NAME_NG_WORD = 60004,
                       MAKE_USER_PROFILE_NG_WORD = 61001;
  static constexpr int GACHA_ERROR = 50000, GACHA_INVALID_ID = 50001, GACHA_INVALID_TYPE = 50002,
                       GACHA_INVALID_LINEUP = 50003, GACHA_FINISH = 50004,
                       GACHA_CONTINUOUS_DISCOUNT_FINISH = 50007, GACHA_LIMIT_COUNT_OVER = 50008;
  static constexpr int ERR_HOME_RECOVER_OVER = 150000, ERR_HOME_PRESENT_OUT_OF_TERM = 150001;
  static constexpr int ERR_LESS_ITEM_COUNT = 30000;
  static constexpr int ERR_MINIGAME_ENOUGH_POINT = 70000, ERR_MINIGAME_NOT_FOUND = 70001,
                       ERR_MINIGAME_ALREADY_END = 70002, ERR_MINIGAME_NOT_OPEN = 70003,
                       ERR_MINIGAME_OUT_PERIOD = 70004, ERR_MINIGAME_STILL_END = 70005;
  static constexpr int ERR_MISSION_OUT_TERM = 110001, ERR_MISSION_DONT_CLEARED = 110002;
  static constexpr int ERR_SHOP_OUT_OF_TERM = 120000, ERR_SHOP_CNT_OVER = 120001;
  static constexpr int ERR_NOT_OPEN_STORY = 130000;
};

// Zero has no common meaning across these sets. It is none for PLATFORM, STORE and CP_DESTINATION,
// but Japanese for LANGUAGE and success for CPBUY_CHECK_RESULT, so a field left at 0 can pass for
// a real answer.
struct CommonDef {
  // LANGUAGE_MAX is a bound and not a language: the values run from 0 to 11, so an array of
  // LANGUAGE_MAX entries has one for each. A further language would take 12 and move the bound to
  // 13.
  static constexpr int LANGUAGE_JA = 0, LANGUAGE_EN = 1, LANGUAGE_ZH_HANS = 2, LANGUAGE_ZH_HANT = 3,
                       LANGUAGE_FR = 4, LANGUAGE_IT = 5, LANGUAGE_DE = 6, LANGUAGE_ES = 7, LANGUAGE_NL = 8,
                       LANGUAGE_KO = 9, LANGUAGE_PT = 10, LANGUAGE_RU = 11, LANGUAGE_MAX = 12;
  static constexpr int PLATFORM_NONE = 0, PLATFORM_IOS = 1, PLATFORM_ANDROID = 2;
  static constexpr int STORE_NONE = 0, STORE_APP_STORE = 1, STORE_GOOGLE_PLAY = 2;
  static constexpr int CPBUY_QUALIFY_STATE_NONE = 0, CPBUY_QUALIFY_STATE_CONFIRMED = 1,
                       CPBUY_QUALIFY_STATE_AGE_QUALIFIED = 2;
  // NOLIMIT is a marker and has to be tested before any comparison. Taken as an amount it would
  // refuse everything: with points <= limit even 0 fails, as 0 <= -1 is false.
  static constexpr int CPBUY_AGE_CHECK_LIMIT_AGE_LOW = 12, CPBUY_AGE_CHECK_LIMIT_AGE_HIGH = 19,
                       CPBUY_AGE_CHECK_LIMIT_POINT_LOW = 5000, CPBUY_AGE_CHECK_LIMIT_POINT_HIGH = 20000,
                       CPBUY_AGE_CHECK_LIMIT_POINT_NOLIMIT = -1;
  static constexpr int CP_DESTINATION_NONE = 0, CP_DESTINATION_USER_RESOURCE = 1,
                       CP_DESTINATION_PRESENTBOX = 2;
  // No value is left for the absence of a failure, since 0 already names one. Success has to be
  // held apart from this number.
  static constexpr int CPBUY_FAILURE_NO_PRODUCT_ID = 0, CPBUY_FAILURE_TRANSACTIONID_MISMATCH = 12,
                       CPBUY_FAILURE_REQUEST_NOT_REGISTERED = 13, CPBUY_FAILURE_STATUS_CODE = 14,
                       CPBUY_FAILURE_VERIFICATION = 102, CPBUY_FAILURE_NOT_PURCHASE = 202,
                       CPBUY_FAILURE_ORDER_ALREADY_PROCESSED = 203,
                       CPBUY_FAILURE_RECEIPT_FOR_OTHER_ACCOUNT = 204;
  static constexpr int CPBUY_CHECK_RESULT_OK = 0, CPBUY_CHECK_RESULT_LIMIT_OVER = 1,
                       CPBUY_CHECK_RESULT_NEED_AGE = 2;
  // The pre-registration kinds are 2, 3 and 6 and have to be compared one by one: a range from 2
  // to 6 would take in INVITE = 4 and INVITED = 5.
  static constexpr int KELVO_CAMPAIGN_NORMAL_SERIAL = 0, KELVO_CAMPAIGN_NORMAL_SINGLE = 1,
                       KELVO_CAMPAIGN_PRE_REGISTRATION = 2, KELVO_CAMPAIGN_PRE_REGISTRATION_EXT = 3,
                       KELVO_CAMPAIGN_INVITE = 4, KELVO_CAMPAIGN_INVITED = 5,
                       KELVO_CAMPAIGN_PRE_REGISTRATION_GACHA = 6;
  // These are not bits: SANDBOX | SERVICE gives 1 | 2 = 3, while BOTH is 0. Compare with ==,
  // because an & with BOTH yields 0 whatever the other side is.
  static constexpr int KELVO_SERVER_ENV_TYPE_BOTH = 0, KELVO_SERVER_ENV_TYPE_SANDBOX = 1,
                       KELVO_SERVER_ENV_TYPE_SERVICE = 2;
};

// Why the server added something to the player (the cause of a prize or item grant).
struct AddCauseDef {
  // Names that differ by little are causes of their own: ADV_CLEAR1 = 103 and ADV_CLEAR = 105, or
  // GACHA = 51 and GACHA_CHARGE = 57. Code that looks for one source has to list all its numbers.
  static constexpr int NONE = 0, HOTEN = 1, USER_HOTEN = 2, HOTEN_ALL = 3, HOTEN_MULTI = 4, YELK = 5,
                       KELVO_INVITE = 6, KELVO_NORMAL = 8, KELVO_PRE_REGIST = 21, KELVO_PRE_REGIST_GACHA = 22,
                       SHOP_HOTEN = 31, CP_SHOP = 41, GACHA = 51, PRESENT = 52, USER_REGIST = 53,
                       FIRST_CHARA_SELECT = 54, MISSION = 55, RECODE = 56, GACHA_CHARGE = 57,
                       LOGIN_STAMP = 58, EVENT = 59, USER_LVUP = 60, ADV_CARD_SKILL = 101, ADV_CHOICE = 102,
                       ADV_CLEAR1 = 103, ADV_CLEAR_RAND = 104, ADV_CLEAR = 105, ADV_MISSION = 106,
                       ADV_AUTO_OPEN = 107, LIMITBREAK_RESOURCE = 201, LINKSKILL_OVERLV = 202,
                       MINIGAME_CLEAR1 = 301, MINIGAME_CLEAR_RANK = 302, MINIGAME_CLEAR_DROP = 303,
                       TUTORIAL_CHARA_SELECT = 401, FREMBOR = 999, DEVELOP = 999998, DEBUG = 999999;
};

// Kinds of effect shown for a chapter block.
struct ChapterBlockEffViewDef {
  static constexpr int UP_PARAM = 1, GET_ITEM = 2, ROUTE = 3, CHANGE_COND = 4;
};

// Kinds of chapter boost.
struct ChapterBoostTypeDef {
  static constexpr int ITEM_DROP_RATE = 1, STORY_POINT = 2, CARD_SKILL_FIRE = 3, EVENT_POINT = 4,
                       MSM_SCORE = 5;
};

// Icon ids of calendar blocks, lessons, mini-games, unit logos and small prize icons.
struct IconDef {
  // A lesson's block icon is 1000 plus its number in LessonTypeDef for the kinds 1 to 12: VOICE =
  // 2 gives 1002, VARIETY_TOTAL = 12 gives 1012. Mini-game blocks add MinigameTypeDef to 2000,
  // where ACTION = 2 meets BLOCK_MINIGAME_DRAMA = 2002. Pair-order lessons fall outside the rule,
  // as 1000 + 10001 = 11001 is not listed.
  static constexpr int BLOCK_DAILY = 1, BLOCK_DECK_EDIT = 2, BLOCK_LESSON = 1000,
                       BLOCK_LESSON_PHYSICAL = 1001, BLOCK_LESSON_VOICE = 1002, BLOCK_LESSON_DANCE = 1003,
                       BLOCK_LESSON_LIVE = 1004, BLOCK_LESSON_ACTION = 1005, BLOCK_LESSON_READ_THROUGH = 1006,
                       BLOCK_LESSON_YOGA = 1007, BLOCK_LESSON_DRAMA = 1008, BLOCK_LESSON_DEBATE = 1009,
                       BLOCK_LESSON_IMPROVISATION = 1010, BLOCK_LESSON_PRESENTATION = 1011,
                       BLOCK_LESSON_VARIETY_TOTAL = 1012, BLOCK_MINIGAME_LIVE = 2001,
                       BLOCK_MINIGAME_DRAMA = 2002, BLOCK_MINIGAME_VARIETY = 2003, UNIT_LOGO_S = 10001,
                       UNIT_LOGO_M = 10002, CHARA_PARAM = 10010, EVENT_ABILITY = 10020, CP_S = 20001,
                       CHAPTER_S = 20002, VOICE_S = 20003, STORY_S = 20004, CHARAPARAMAX_S = 20005,
                       MINIGAME_S = 20006, P_ICON_CARD = 20007, P_ICON_COSTUME = 20008,
                       PRIZEPACK_PRESET_TEST = 30001;
};

// Ids of the items that the client treats specially.
struct ItemDef {
  // Within a numbered family the suffix gives the id: CLOTHING_MERGE_CHARA_n is 7200 + n, so 18
  // has 7218, and EVOLUTION_ITEM_63 is 5000 + 63. MINIGAME_ITEM_n is 4000 + n, but 7 and 10 are
  // left out, so a loop from 1 to 12 would also produce 4007 and 4010, which have no name here.
  static constexpr int GOLD = 1, CARD_MERGE_POINT = 2, RING = 3, GACHA_PREMIUM = 1000, GACHA_NORMAL = 1001,
                       RANKING_MEDAL = 2001, RANKING_MEDAL_EVENT = 2002, AP_RECOVERY_HALF = 3001,
                       AP_RECOVERY_MAX = 3002, MINIGAME_ITEM_1 = 4001, MINIGAME_ITEM_2 = 4002,
                       MINIGAME_ITEM_3 = 4003, MINIGAME_ITEM_4 = 4004, MINIGAME_ITEM_5 = 4005,
                       MINIGAME_ITEM_6 = 4006, MINIGAME_ITEM_8 = 4008, MINIGAME_ITEM_9 = 4009,
                       MINIGAME_ITEM_11 = 4011, MINIGAME_ITEM_12 = 4012, EVOLUTION_ITEM_11 = 5011,
                       EVOLUTION_ITEM_12 = 5012, EVOLUTION_ITEM_13 = 5013, EVOLUTION_ITEM_21 = 5021,
                       EVOLUTION_ITEM_22 = 5022, EVOLUTION_ITEM_23 = 5023, EVOLUTION_ITEM_31 = 5031,
                       EVOLUTION_ITEM_32 = 5032, EVOLUTION_ITEM_33 = 5033, EVOLUTION_ITEM_41 = 5041,
                       EVOLUTION_ITEM_42 = 5042, EVOLUTION_ITEM_43 = 5043, EVOLUTION_ITEM_51 = 5051,
                       EVOLUTION_ITEM_52 = 5052, EVOLUTION_ITEM_53 = 5053, EVOLUTION_ITEM_61 = 5061,
                       EVOLUTION_ITEM_62 = 5062, EVOLUTION_ITEM_63 = 5063, EVOLUTION_ITEM_01 = 5001,
                       EVOLUTION_ITEM_02 = 5002, EVOLUTION_ITEM_CMN_R5 = 5901, CLOTHING_MERGE_GENERAL = 7101,
                       CLOTHING_MERGE_CHARA_1 = 7201, CLOTHING_MERGE_CHARA_2 = 7202,
                       CLOTHING_MERGE_CHARA_3 = 7203, CLOTHING_MERGE_CHARA_4 = 7204,
                       CLOTHING_MERGE_CHARA_5 = 7205, CLOTHING_MERGE_CHARA_6 = 7206,
                       CLOTHING_MERGE_CHARA_7 = 7207, CLOTHING_MERGE_CHARA_8 = 7208,
                       CLOTHING_MERGE_CHARA_9 = 7209, CLOTHING_MERGE_CHARA_10 = 7210,
                       CLOTHING_MERGE_CHARA_11 = 7211, CLOTHING_MERGE_CHARA_12 = 7212,
                       CLOTHING_MERGE_CHARA_13 = 7213, CLOTHING_MERGE_CHARA_14 = 7214,
                       CLOTHING_MERGE_CHARA_15 = 7215, CLOTHING_MERGE_CHARA_16 = 7216,
                       CLOTHING_MERGE_CHARA_17 = 7217, CLOTHING_MERGE_CHARA_18 = 7218,
                       CLOTHING_MERGE_ITEM_1 = 7301, CLOTHING_MERGE_ITEM_2 = 7302,
                       CLOTHING_MERGE_ITEM_3 = 7303, CLOTHING_MERGE_ITEM_4 = 7304,
                       CLOTHING_MERGE_ITEM_5 = 7305, CLOTHING_MERGE_ITEM_6 = 7306,
                       CLOTHING_MERGE_ITEM_7 = 7307, CLOTHING_MERGE_ITEM_8 = 7308,
                       CLOTHING_MERGE_ITEM_9 = 7309, SP_RECOVERY = 8001, LESSON_BOOST = 200000,
                       CHAPTER_ITEM_1 = 400001, CHAPTER_ITEM_2 = 400002, CHAPTER_ITEM_3 = 400003,
                       CHAPTER_ITEM_4 = 400004, CHAPTER_ITEM_5 = 400005, TEST_EVENT_PT = 9999;
};

// Lesson kinds, and the ids of the pair-order lessons from 10001.
struct LessonTypeDef {
  // The digits in the pair-order names do not lead to the id: PORDER_5_2SPA_01 is 10004 and
  // PORDER_6_2SPA_01 is 10008. Renumbering the kinds 1 to 12 would break their match with the
  // icons in IconDef.
  static constexpr int PHYSICAL = 1, VOICE = 2, DANCE = 3, LIVE = 4, ACTION = 5, READ_THROUGH = 6, YOGA = 7,
                       DRAMA = 8, DEBATE = 9, IMPROVISATION = 10, PRESENTATION = 11, VARIETY_TOTAL = 12,
                       PORDER_4_1SPA_01 = 10001, PORDER_5_1SPA_01 = 10002, PORDER_5_1SPA_02 = 10003,
                       PORDER_5_2SPA_01 = 10004, PORDER_5_2SPA_02 = 10005, PORDER_5_2SPA_03 = 10006,
                       PORDER_5_2SPA_04 = 10007, PORDER_6_2SPA_01 = 10008;
};

// Ids of the shared models of the mini-games.
struct MinigameCommonModelDef {
  // The letters do not run on with the numbers. MODEL_ROLE_A + 2 is 302, MODEL_ROLE_C, but adding
  // 3 gives 303, which is MODEL_POLICE; MODEL_ROLE_D is 305.
  static constexpr int MODEL_IDLE = 100, MODEL_TRAINING = 200, MODEL_ROLE_A = 300, MODEL_ROLE_B = 301,
                       MODEL_ROLE_C = 302, MODEL_POLICE = 303, MODEL_POLICE2 = 304, MODEL_ROLE_D = 305,
                       MODEL_ROLE_E = 306, MODEL_HIGE = 307, MODEL_SHITSUJI = 308, MODEL_GUNJIN = 309,
                       MODEL_NORMAL_W = 400, MODEL_NORMAL_S = 500, MODEL_SCHOOL_W = 600, MODEL_SCHOOL_S = 700,
                       MODEL_EVENT_1 = 800, MODEL_EVENT_2 = 801, MODEL_EVENT_3 = 802, MODEL_EVENT_4 = 803,
                       MODEL_EVENT_5 = 804, MODEL_EVENT_6 = 805, MODEL_EQUIPMENT = 900,
                       MODEL_EQUIPMENT_2 = 901, MODEL_EQUIPMENT_3 = 902, MODEL_EQUIPMENT_999 = 999;
};

// Mini-game kinds (live stage, drama filming as ACTION, variety show).
struct MinigameTypeDef {
  static constexpr int LIVE = 1, ACTION = 2, VARIETY = 3;
};

// Tabs of the mission list.
struct MissionTabDef {
  static constexpr int NOVICE = 1, DAILY = 2, RECODE_CHARA = 3, RECODE_UNIT = 4, RECODE_PRODUCE = 5,
                       EVENT = 6, SPECIAL = 7;
};

// Screens that a server-sent jump can lead to.
struct SceneChangeTargetDef {
  // The number comes from the server, so code that switches on it needs an answer for values
  // outside 1 to 15 as well.
  static constexpr int Home = 1, GachaTop = 2, Mission = 3, CardMenu = 4, StoryArchive = 5, Minigame = 6,
                       ADV = 7, CardMerge = 8, Event = 9, Recode = 10, Shop = 11, ItemShop = 12, ItemBox = 13,
                       UserProf = 14, Gallery = 15;
};

// The two stamina kinds that recover with time (story and mini-game).
struct TimeRecoverDef {
  static constexpr int ADV_STAMINA = 1, MGM_STAMINA = 2;
};

// Tutorial steps (below 10000) and one-time guide flags (from 10000).
struct TutorialFlagDef {
  // FREE_ marks the boundary: flag < FREE_ picks the steps, the highest of which is STEP_HOME_2 =
  // 100, and the other side also takes in YELK_CPE_FLAG02 = 800002. The last entries are out of
  // numeric order, FREE_CALENDAR_WAYS = 10023 among them, so search the whole list before giving
  // out a new number.
  static constexpr int STEP_FIRST = 10, STEP_NAMEENTRY = 20, STEP_ADV_PROLOGUE = 30,
                       STEP_ADV_PROLOGUE_START = 31, STEP_MOVIE = 40, STEP_HOME_1 = 50,
                       STEP_ADV_CHAPTER_SELECT = 60, STEP_ADV_CHAPTER_SELECT_CATEGORY = 61,
                       STEP_ADV_CHAPTER_MAIN = 70, STEP_ADV_CHAPTER_CAL = 71, STEP_ADV_CHAPTER_LESSON_1 = 72,
                       STEP_ADV_CHAPTER_RESULT = 74, STEP_ADV_CHAPTER_DECK = 75, STEP_CHARASELECT_1 = 80,
                       STEP_HOME_2 = 100, FREE_ = 10000, FREE_ADV_CHAPTER_SP_SELECT = 10010,
                       FREE_ADV_CHAPTER_SP_CAL_1 = 10020, FREE_ADV_CHAPTER_SP_CAL_2 = 10021,
                       FREE_ADV_CHAPTER_SP_CAL_3 = 10022, FREE_ADV_CHAPTER_SP_MG_DECK = 10030,
                       FREE_ADV_CHAPTER_SP_MG_START = 10040, FREE_ADV_CHAPTER_SP_MG_RESULT = 10050,
                       FREE_ADV_CHAPTER_SP_RESULT_1 = 10060, FREE_WINDOW_TEST = 11000,
                       FREE_WINDOW_PHOTO_ENHANCE = 11010, FREE_WINDOW_PHOTO_BLOOMING = 11020,
                       FREE_WINDOW_DRESS = 11030, FREE_WINDOW_PERFORMANCE = 11040,
                       FREE_WINDOW_MISSION = 11050, FREE_WINDOW_PROFILE = 11060,
                       FREE_WINDOW_IDOLSKILL = 11070, FREE_WINDOW_GUEST = 11080, FREE_WINDOW_BONUSEP = 11090,
                       FREE_WINDOW_ADVITEM = 11100, FREE_WINDOW_SPAPPEAL = 11110,
                       FREE_WINDOW_PAIRLESSON = 11120, FREE_WINDOW_AUTOPLAY = 11130,
                       FREE_WINDOW_MG_HOME = 11200, FREE_WINDOW_MG_ACT = 11210,
                       FREE_WINDOW_MG_VARIETY = 11220, FREE_WINDOW_RANKING_S = 11300,
                       FREE_WINDOW_RANKING_G = 11400, FREE_EVENT_TYPE_1 = 12000, FREE_EVENT_TYPE_2 = 12001,
                       FREE_ACT_CHARA_ADV = 50001, YELK_CPE_FLAG02 = 800002, FREE_WINDOW_MG_C_CLEAR = 11230,
                       FREE_WINDOW_CHAPTER_C_CLEAR = 11231, FREE_CALENDAR_WAYS = 10023;
};

// Ids of the web pages listed in the master data.
struct UrlDef {
  // 8 and 9 have no name, so these pages cannot be walked by counting from 1 to 10.
  static constexpr int SHOP_LEGAL = 1, HELP = 2, AGREEMENT = 3, POLICY = 4, INQUIRY = 5, INFO = 6,
                       TWITTER = 7, GACHA_RATE = 10;
};

}  // namespace QRVFW::Server

namespace QRVFW::Common::Server {

// Result codes that every request can get. Those from 100 on concern the account, the paid currency,
// purchases and the reward services.
struct ResCode {
  // Failures lie on both sides of zero. A test for result < 0 would let CP_LESS = 201 pass as
  // success, so compare with SUCCESS instead.
  static constexpr int SUCCESS = 0, ERROR = -1, FATAL_ERROR = -2, SESSION_TIMEOUT = -3, MAINTENANCE_NOW = -4,
                       CONNECTION_ERROR = -5, DOUBLE_LOGIN = -6, DATA_VERSION_UPDATE = -7,
                       CLIENT_VERSION_UPDATE = -8, ACCESS_RESTRICTION = -10,
                       FATAL_ERROR_EMPTY_QUERY_PARAMETER = -100;
  static constexpr int UUID_EMPTY = 100, SECURE_ID_CHECK_FAILURE = 101, UUID_CHECK_FAILURE = 102,
                       BAN_USER = 103, TRANSFER_PASSWORD_LENGTH_SHORT = 104,
                       TRANSFER_PASSWORD_LENGTH_LONG = 105, TRANSFER_PASSWORD_COOLTIME = 106,
                       TRANSFER_PASSWORD_NOT_EXIST = 107, TRANSFER_PASSWORD_DIFFER = 108,
                       TRANSFER_PASSWORD_OTHER_PLATFORM = 109, TRANSFER_PASSWORD_TERM_AFTER = 110;
  static constexpr int CP_ERROR = 200, CP_LESS = 201, CP_ADD_NEED_AGE = 202, CP_ADD_OVER_LIMIT = 203;
  static constexpr int IAP_PLATFORM_MISMATCH = 300, IAP_VERIFY_FAILURE = 301;
  // Stands far from the other two IAP codes, so a range over the 300s misses it. CommonDef has a
  // purchase failure with a similar name, but its number is 204.
  static constexpr int IAP_RECEPIT_FOR_OTHER_ACCOUNT = 50201;
  // Result codes, not HTTP statuses, though 400 to 413 look like them.
  static constexpr int KELVO_SERVER_CONNECTION_ERROR = 400, KELVO_SERVER_PARAMETER_NG = 401,
                       KELVO_REWARD_INTERNAL_ERROR = 402, KELVO_REWARD_GIFTBOX_FULL = 403,
                       KELVO_REWARD_PREINST_DOUBLE = 404, KELVO_REWARD_PREINST_NO_REWARD = 405,
                       KELVO_REWARD_CAMP_DOUBLE = 406, KELVO_REWARD_CAMP_NO_REWARD = 407,
                       KELVO_REWARD_CAMP_MAX_REACHED = 408, KELVO_REWARD_INVITE_MYSELF = 409,
                       KELVO_REWARD_INVITE_ALREADY_INVITED = 410, KELVO_REWARD_INVITE_EACH_OTHER = 411,
                       KELVO_REWARD_INVITE_INVITER_NOT_EXIST = 412, KELVO_REWARD_INVITE_MAX = 413;
  static constexpr int FREMBOR_REWARD_INTERNAL_ERROR = 500;
};

// The framework's own copy; the age bands differ.
struct Define : QRVFW::Server::CommonDef {
  // Hides the inherited constant without changing it: Define gives 15, CommonDef still gives 12,
  // and the upper age of 19 is inherited as it is. The base is spelled out from QRVFW because
  // Server alone would mean Common::Server here, which has no CommonDef.
  static constexpr int CPBUY_AGE_CHECK_LIMIT_AGE_LOW = 15;
};

}  // namespace QRVFW::Common::Server
