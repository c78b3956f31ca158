// What the filter lets pass and what not, with the game's own list.
#include "game/core/msgparser.h"

#include "engine/base/utf8.h"
#include "game/core/tables/novelcfg.h"
#include "game/core/texts.h"
#include "tests/core/builtcontent.h"

using namespace game;

TEST(MsgParser, MasksTheLongestWordEverywhere) {
  // At one place the longer word wins, so 恶人谷 gives three stars and not two with 谷 left over.
  MsgParser::setWords({"恶人", "恶人谷", "毒"});
  EXPECT_EQ(MsgParser::getString("去恶人谷找恶人"), "去***找**");
  // The word met first is masked wherever it stands, also inside the 恶人谷 that follows. Going place
  // by place would have given five stars.
  EXPECT_EQ(MsgParser::getString("恶人恶人谷"), "****谷");  // the shorter word was met first
  EXPECT_TRUE(MsgParser::isClean("青石渡"));
  EXPECT_FALSE(MsgParser::isClean("毒酒"));
  EXPECT_TRUE(MsgParser::isClean(""));
}

TEST(MsgParser, MasksOneStarACharacter) {
  // A plus sign before a word marks a text to spare: 古代 keeps 代练 from being found in 古代练武. An
  // equals sign marks a word that is refused only when it is all there is, apart from brackets and
  // digits around it. Other words count anywhere.
  MsgParser::setWords({"赌钱", "sex", "代练", "+古代", "=官方", "加v"});
  // Signs and blanks between two characters are masked with them, so 赌 * 钱 gives five stars, but a
  // Chinese comma parts the word. Digits may stand for letters (s3x, 5ex), and wide or traditional
  // forms equal the plain ones. A Latin word must not continue on either side, which spares Essex
  // and vip. Bytes that are no UTF-8 come back as they were.
  const std::pair<const char*, const char*> cases[] = {
      {"去賭錢吧", "去**吧"},           {"赌 * 钱", "*****"},
      {"ＳＥＸ,s3x", "***,***"},        {"Essex 5ex S8 sex", "Essex *** S8 ***"},
      {"古代练武", "古代练武"},         {"「官方」01", "「**」01"},
      {"官方出新关了", "官方出新关了"}, {"+V123 加vip", "**123 加vip"},
      {"好赌，钱没了", "好赌，钱没了"}, {"\xff\xfe ok", "\xff\xfe ok"},
  };
  for (const auto& [text, masked] : cases) EXPECT_EQ(MsgParser::getString(text), masked);
}

namespace {

// Puts the real word list into MsgParser, whose words are shared by the process, before each case
// that uses this fixture.
class Words : public BuiltContent {
 protected:
  void SetUp() override {
    BuiltContent::SetUp();
    // A skip inside the base SetUp returns from that function alone, so without this check the
    // list would be read even though the test is skipped.
    if (IsSkipped()) return;
    list = Util::split(CfgMgr::decodeString("words.txt"), "\r\n");
    MsgParser::setWords(list);
  }
  // Comparing the masked text instead of asking isClean shows in a failure where the stars fell.
  static void expectClean(const std::string& text) { EXPECT_EQ(MsgParser::getString(text), text); }
  std::vector<std::string> list;
};

}  // namespace

TEST_F(Words, DoNotHideEachOther) {
  for (const std::string& word : list) {
    if (word[0] == '#') continue;
    // A word to spare must pass by itself and every other one must be refused. This finds a
    // forbidden word that can no longer take effect because a spared one covers it. Lines that
    // begin with # are no words.
    EXPECT_EQ(MsgParser::isClean(word), word[0] == '+') << word;
  }
}

TEST_F(Words, RefuseWhatHurtsCheatsOrSells) {
  // Each entry is one way of writing around a word: signs between, wide or look-alike letters,
  // digits for letters, doubled letters, traditional characters, or spelling by sound.
  const char* texts[] = {
      // clang-format off
      "傻逼", "你这个傻 逼玩家", "傻*逼", "傻，逼", "傻♥逼", "傻Ｂ", "煞笔", "操你妈", "操 你 妈", "草泥马",
      "艸你妈", "你妈の", "王八蛋", "死全家", "SB", "s.b", "sb123", "ＳＢ", "你是SB吗", "nmsl", "N M S L",
      "fuck", "F.U.C.K", "f u c k", "ⓕⓤⓒⓚ", "𝓯𝓾𝓬𝓴", "fück", "sh1t", "b!tch", "$hit", "ѕех", "黄片", "约 炮",
      "裸聊", "强姦", "赌博", "賭博", "賭-博", "澳门赌场", "百家乐", "大麻", "冰毒", "代练", "代/练",
      "專業代練", "找代练加我", "低价出元宝", "賣號", "私服", "加微信", "加薇信", "加 V 信", "+V123",
      "＋微信", "加QQ", "微信号abc", "外挂", "外 掛", "开挂软件", "gm后台", "www.abc.com", "刷元宝",
      "免费元宝", "官方", "【官方】", "官方客服", "系统", "系統公告", "客服01", "客服小美", "GM", "ＧＭ",
      "GM小王", "管理員", "系统管理员", "我想自杀", "炸学校", "小日本", "死gay", "nigger", "死残废",
      "拐卖儿童", "办假证", "盗号木马", "草你吗", "儍逼", "沙B", "fuuuck", "cao ni ma", "Wo Cao  Ni-Ma", "➕V信", "abc.com",
      // clang-format on
  };
  for (const std::string text : texts) EXPECT_FALSE(MsgParser::isClean(text)) << text;
}

TEST_F(Words, LetOrdinaryNamesAndTalkPass) {
  // Many of these hold a forbidden word by chance: 冰毒 is refused above, but 冰毒掌 must pass. Whoever
  // adds a word to the list runs it against both tables; a longer word with a plus sign is the way
  // to spare a harmless text.
  const char* texts[] = {
      // clang-format off
      // people
      "李白", "司马懿", "霍去病", "花木兰", "狄仁杰", "成吉思汗", "尉迟恭", "程咬金", "公孙大娘", "白小姐", "阴丽华",
      "淮阴侯", "江阴客", "东方不败", "令狐冲", "韦小宝", "小龙女", "灭绝师太", "金毛狮王", "西门吹雪", "天山童姥",
      "白发魔女", "孙悟空", "猪八戒", "牛魔王", "沈青舟", "陆听雨", "楚惊鸿", "温若言", "性本善", "胸有成竹",
      "Cassandra", "Dickens", "Essex", "Sussex", "Scunthorpe", "Hancock", "Dickinson", "Cumberland", "Assassin",
      "Titan", "Grape", "Heroine", "Li Bai", "Gmail", "S8赛季", "剑客58", "A8", "88888", "yyds", "gg",
      // arms and arts
      "降龙十八掌", "独孤九剑", "吸星大法", "九阴白骨爪", "辟邪剑谱", "化骨绵掌", "蛤蟆功", "五毒教", "寒冰毒掌",
      "冰毒掌", "断肠草", "蒙汗药", "暴雨梨花针", "打狗棒法", "射日弓", "血滴子", "一把手枪法", "长枪支着地",
      // talk of swordsmen
      "今日你大爷我再来", "他日你爹若归来", "今日死你手上", "明日你妈妈来看你", "害死全家的凶手", "气死爹爹了",
      "杀父之仇不共戴天", "将你碎尸万段", "不想活了吗", "去死吧恶贼", "苦苦逼问", "他真傻，逼我出手", "装傻逼我出手",
      "伪装逼近敌营", "以死逼宫", "火牛逼退敌军", "剑气逼人", "带几把剑出门", "还差几把钥匙", "三万人骑马",
      "渡口交战", "古代练武场", "一代练武奇才", "三代打铁为生", "参加群英会", "更加微妙", "走私服装的船", "窗外挂满雪",
      "城外挂着灯笼", "小心海盗刷新", "海浪叫醒了我", "遇到大麻烦了", "天津大麻花", "金黄片片落叶", "鹅毛片片雪",
      "白色情人节", "角色情节", "异性交往", "个性爱好", "水乳交融", "贫贱人家", "六畜生病", "背包皮肤真好看", "这是公鸡吧",
      "叫做爱心", "这支那支都行", "姑娘会吹箫吗", "公子来找小姐吗", "红烛滴蜡", "一个破麻袋", "金银商人", "惊恐袭来",
      "太阳具有灵气", "曹操逼走刘备", "如果聊得来就结拜", "自幼交好", "有内奸杀了他", "黄沙逼人", "大约炮响三声",
      "三岔口交手三百回合", "祖传销魂散", "妙手回春药到病除", "吸吞精华", "血色狼牙棒", "再三陪不是",
      // talk of players
      "我还没掌握操作", "打老虎机会难得", "assess",
      "系统提示我升级了", "这系统真好玩", "官方出新关卡了", "官方加油", "客服小姐姐真好", "辅助加血啊", "野外挂机",
      "秒杀挂机怪", "再砍一刀", "买元宝划算吗", "装备怎么出售", "医师带你回血", "my pen is red", "Ma Cao", "is it hot", "hello",
      // poems
      "床前明月光", "白日依山尽", "十步杀一人", "不教胡马度阴山", "商女不知亡国恨", "赢得青楼薄幸名", "淫雨霏霏",
      "富贵不能淫", "待踏马蹄清月夜", "秋来百草枯黄", "幸有微吟可相狎", "滔滔两岸潮",
      // clang-format on
  };
  for (const std::string text : texts) expectClean(text);
}

// Whoever is called like somebody or something in the game must not be refused.
TEST_F(Words, LetTheGamesOwnTextsPass) {
  // The table is cut at its quotation marks, so names, values and the signs between them all come
  // by. Where bytes and characters are equal in number the piece is plain ASCII and is left out.
  // The count guards the loops, which would also succeed if no table could be read.
  int texts = 0;
  for (const std::string_view table : CfgMgr::allConfig())
    for (const std::string& text :
         Util::split(CfgMgr::decodeString(std::string(CfgMgr::folder) + std::string(table)), "\""))
      if (text.size() != engine::utf8::length(text)) expectClean(text), ++texts;  // players read Chinese
  EXPECT_GT(texts, 1000);
  for (int n = 1; n <= 27; ++n)
    for (const std::string& line : NovelCfg::chapter(n)) expectClean(line);
}
