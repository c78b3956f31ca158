/*
 * Reduces a character to the one it reads as, so that differently written words can be compared.
 * plain tries the steps in a fixed order: ordinary width, then styled alphabets, then the table of
 * twins, and last the ranges that decide between a speaking character and a sign. guesses is
 * separate, since a digit or sign keeps its own reading and only may be meant for a letter.
 */
#include "game/core/likeness.h"

#include <algorithm>
#include <unordered_map>

namespace game::Likeness {
namespace {

struct Range {
  // Both ends belong to the range.
  char32_t first, last;
};

// Alphabets in other clothes: circled, boxed, as flags, and those of formulas, which hold all styles in turn.
constexpr Range kAlphabets[] = {{U'A', U'Z'},       {U'Ⓐ', U'Ⓩ'},       {U'ⓐ', U'ⓩ'},
                                {U'⒜', U'⒵'},       {0x1D400, 0x1D6A3}, {0x1F130, 0x1F149},
                                {0x1F150, 0x1F169}, {0x1F170, 0x1F189}, {0x1F1E6, 0x1F1FF}};

// What says something. All else are signs and spaces.
constexpr Range kSpeaking[] = {{U'0', U'9'},      {U'a', U'z'},     {0xC0, 0xD6},     {0xD8, 0xF6},
                               {0xF8, 0x24F},     {0x370, 0x1FFF},  {U'々', U'〇'},   {0x3040, 0x31BF},
                               {0x3400, 0x4DBF},  {0x4E00, 0x9FFF}, {0xAC00, 0xD7A3}, {0xF900, 0xFAFF},
                               {0x20000, 0x3FFFF}};

// Each pair: what is typed, what is read. Foreign letters; the traditional forms of all characters in
// words.txt; some that only look alike.
constexpr std::u32string_view kTwins =
    U"ÀaÁaÂaÃaÄaÅaàaáaâaãaäaåaĀaāaǍaǎaΑaαaАaаaВbвbÇcçcĆc"
    U"ćcČcčcСcсcÈeÉeÊeËeèeéeêeëeĒeēeĚeěeЕeеeНhнhÌiÍiÎiÏi"
    U"ìiíiîiïiĪiīiǏiǐiІiіiЈjјjКkкkМmмmÑnñnŃnńnŇnňnÒoÓoÔo"
    U"ÕoÖoØoòoóoôoõoöoøoŌoōoǑoǒoΟoοoОoоoΡpρpРpрpŚsśsŠsšs"
    U"ЅsѕsТtтtÙuÚuÛuÜuùuúuûuüuŪuūuǓuǔuΝvνvХxхxÝyýyÿyŸyУy"
    U"уyŹzźzŻzżzŽzžz"
    U"萬万醜丑專专業业東东絲丝丟丢兩两個个箇个為为爲为麗丽麼么麽么烏乌樂乐喬乔習习鄉乡書书買买亂乱爭争亞亚"
    U"產产産产親亲褻亵僕仆侖仑崙仑倉仓們们價价眾众衆众優优夥伙會会偉伟傳传傷伤倫伦偽伪僞伪體体俠侠侶侣儂侬"
    U"脩修債债償偿儲储殭僵兒儿剋克兌兑關关養养獸兽內内冊册軍军農农鼕冬沖冲衝冲決决凍冻減减幾几鳳凤憑凭兇凶"
    U"齣出擊击劃划製制劑剂辦办務务動动勞劳勢势區区醫医韆千昇升陞升單单賣卖臥卧衛卫卽即厤历曆历歷历雙双發发"
    U"髮发變变檯台臺台颱台葉叶號号喫吃閤合弔吊衕同後后嚇吓嗎吗聽听獃呆唄呗員员週周諮咨鹹咸啞哑脣唇噴喷迴回"
    U"團团糰团園园睏困圍围國国圖图聖圣場场壞坏塊块堅坚墰坛壇坛壜坛罈坛罎坛墳坟墮堕墻墙牆墙壯壮聲声殻壳殼壳"
    U"處处備备復复複复頭头奬奖獎奖姦奸婦妇媽妈嬌娇孃娘娛娱嬰婴孫孙學学寧宁甯宁寶宝實实傢家對对尋寻將将嘗尝"
    U"嚐尝屍尸儘尽盡尽侷局屬属島岛鉅巨幣币佈布師师帳帐幫帮乾干幹干榦干倖幸廣广牀床庫库應应龐庞廢废開开異异"
    U"彈弹強强噹当當当彔录錄录録录綵彩徵征禦御唸念態态慫怂總总戀恋噁恶惡恶懶懒戲戏戰战戶户紮扎撲扑託托釦扣"
    U"掃扫擾扰摺折摳抠搶抢護护報报擔担枴拐柺拐擬拟攔拦擇择掛挂撈捞換换據据攪搅蒐搜搖摇擼撸敵敌敎教數数鬥斗"
    U"斬斩斷断無无舊旧時时晉晋暈晕闇暗朮术術术機机殺杀雜杂權权槓杠條条來来盃杯鬆松闆板極极槍枪梟枭査查樣样"
    U"檔档檢检棊棋樓楼慾欲殘残畢毕斃毙氣气匯汇彙汇滙汇漢汉溝沟沒没洩泄氾泛汎泛註注潑泼潔洁測测瀏浏遊游灣湾"
    U"滾滚滿满滅灭燈灯靈灵燦灿點点爛烂煙烟菸烟煩烦燒烧熱热愛爱爺爷犢犊猶犹獨独獵猎玀猡豬猪貓猫瑪玛翫玩現现"
    U"瑣琐電电畫画畵画瘋疯癥症癢痒癡痴癟瘪癱瘫癮瘾癩癞監监盜盗盤盘眞真礦矿碼码鹼碱禮礼離离俬私禿秃鞦秋種种"
    U"穢秽穩稳窮穷竊窃窩窝窺窥筆笔簽签籤签類类糞粪係系繫系緊紧纍累紅红約约級级純纯綫线線线練练組组紳绅織织"
    U"終终經经綁绑絨绒結结給给絕绝絶绝統统續续繩绳維维綜综綠绿緑绿縛缚罌罂網网羅罗羥羟羣群翹翘聾聋職职聯联"
    U"腸肠膚肤腎肾膠胶脈脉腦脑腳脚脫脱臉脸緻致艱艰艷艳豔艳節节蘆芦蒼苍囌苏甦苏蘇苏蘋苹莖茎薦荐盪荡蕩荡葯药"
    U"藥药蓮莲蘿萝營营懞蒙濛蒙矇蒙藍蓝慮虑虛虚蟲虫蝦虾蠱蛊蠻蛮蝸蜗蠟蜡蟈蝈補补錶表襪袜襲袭裝装襠裆褲裤視视"
    U"覽览觸触譽誉計计認认討讨讓让記记論论証证證证評评詐诈訴诉試试誠诚話话詢询該该詳详語语誘诱說说説说請请"
    U"調调穀谷財财敗败賬账貨货質质販贩貪贪貧贫購购賤贱貼贴貴贵貸贷費费賊贼資资賭赌賠赔賺赚賽赛讚赞贊赞贈赠"
    U"贏赢趕赶車车轉转輪轮軟软轟轰輕轻載载輔辅邊边過过運运還还這这進进連连選选遙遥痠酸裏里裡里針针鍼针釣钓"
    U"鈔钞鈉钠鋼钢錢钱鉆钻鑽钻鉀钾鐵铁銅铜剷铲鏟铲銀银鋪铺鏈链銷销鎖锁錯错鍵键鏡镜長长門门閉闭問问閑闲閒闲"
    U"間间鬧闹隊队陽阳陰阴階阶際际隨随難难僱雇雛雏彫雕琱雕鵰雕麪面麫面麵面韌韧韓韩頁页頂顶順顺預预領领頻频"
    U"顏颜顔颜額额風风飛飞飢饥饑饥飯饭餅饼餓饿馬马驢驴駕驾驗验騎骑騙骗騷骚魚鱼鯊鲨鯨鲸鱉鳖鳩鸠雞鸡鷄鸡鴉鸦"
    U"鴨鸭鵝鹅麥麦黃黄齒齿龍龙龜龟"
    U"の的妳你伱你沵你徽微薇微溦微艸艹儍傻";

// A sign or number, then what it may be meant for.
constexpr std::u32string_view kGuesses[] = {U"0o", U"1il", U"!il", U"|il", U"3e",  U"4a", U"@a",
                                            U"5s", U"$s",  U"7t",  U"8b",  U"+加", U"➕加"};

// The full-width forms lie 0xFEE0 above ASCII: U+FF27 becomes U+0047, "G". The wide space U+3000
// lies outside that block and needs its own case.
char32_t narrow(char32_t c) { return c >= 0xFF01 && c <= 0xFF5E ? c - 0xFEE0 : c == 0x3000 ? U' ' : c; }

const std::unordered_map<char32_t, char32_t>& twins() {
  static const std::unordered_map<char32_t, char32_t> twins = [] {
    std::unordered_map<char32_t, char32_t> made;
    // Of two pairs with the same left character the first counts, as emplace does not overwrite.
    // One character too many or too few in the table would shift all pairs after it.
    for (size_t i = 0; i + 1 < kTwins.size(); i += 2) made.emplace(kTwins[i], kTwins[i + 1]);
    return made;
  }();
  return twins;
}

}  // namespace

char32_t plain(char32_t c) {
  c = narrow(c);
  // Each range must begin at an A and hold whole alphabets of 26, or the remainder gives the wrong
  // letter. 0x1D41B is 27 after 0x1D400, and 27 % 26 = 1 gives "b".
  for (const Range& letters : kAlphabets)
    if (c >= letters.first && c <= letters.last) return U'a' + (c - letters.first) % 26;
  // The twin is returned without another lookup, so the right side of a pair must already be the
  // final form: lower case and simplified.
  if (const auto twin = twins().find(c); twin != twins().end()) return twin->second;
  const bool speaks =
      std::ranges::any_of(kSpeaking, [&](const Range& range) { return c >= range.first && c <= range.last; });
  return speaks ? c : 0;
}

bool isLetter(char32_t c) { return c >= U'a' && c <= U'z'; }

std::u32string_view guesses(char32_t c) {
  // The first character of an entry is the key, the rest the answer. Without an entry the view is
  // empty, so a caller's loop over it simply does nothing.
  const auto found = std::ranges::find(kGuesses, narrow(c), &std::u32string_view::front);
  return found == std::end(kGuesses) ? std::u32string_view() : found->substr(1);
}

bool isSpace(char32_t c) { return narrow(c) == U' '; }
// A plain "." is not among them, so dots between characters count as mere signs. The full-width
// comma is found because narrow turns it into ",".
bool isStop(char32_t c) {
  return std::u32string_view(U",!?;:。、").find(narrow(c)) != std::u32string_view::npos;
}

}  // namespace game::Likeness
