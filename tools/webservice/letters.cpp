// What the people of the story write to her: a letter for each chapter that she has won, and when all are
// told, one a day, of two melon seeds and a dike.
#include "tools/webservice/operations.h"

namespace webservice {
namespace {

// won is the stage looked up in the player's record, and also the front of the gift's code.
struct Letter {
  const char *won, *gift, *words;  // beside a gift a page holds four lines of twenty
};
// The last entry has a second role: its letter starts the daily ones. A chapter added at the end
// would take over that role.
constexpr Letter kLetters[] = {
    {"A0110", "36010*1",
     "你请的散伙酒，喝了三坛没散成。弟兄们下了山又上来，说碗忘了拿。来都来了，接着喝！"
     "留你一壶，我就闻了闻。\n雷彪"},
    {"A0210", "36015*1",
     "我在岸上坐了半晌。江从跟前过，看也不看我。锚捞上来了，往后拴什么，还没想好。"
     "鱼给你，都姓沙，不用叫它们。\n沙横江"},
    {"A0310", "32002*2",
     "灯灭以后，我睡了一觉，头一回没人踩我的影子。影子留着没用，不如摆个摊。"
     "剩的灯油送你，夜里点上，看看后头。\n影娘"},
    {"A0410", "36021*1",
     "六双鞋走来，第七双走回去，两个泡，都算你的。瓜籽四十一颗，出了三十九棵。"
     "瓜没熟，先寄干粮。叫你师父来浇水。\n刀魁"},
    {"A0510", "36013*2",
     "《论修堤》第一页：扛沙包者一百二十人，都认得姑娘的剑。有人叫小生也扛，有辱斯文！"
     "小生扛了三个。寄茶，权当书皮。\n铁扇书生"},
    {"A0610", "36018*1",
     "七层灯都点上了，你看得见吗？他说饭没有糊，你信不信？"
     "阿萝数楼梯，两遍数出两个数，听哪一遍的？多一双筷子，回不回来？\n陆沉"},
};

struct Later {
  const char *gift, *words;
};
// The place in this table is the number in the code: the first is LATER1. Adding at the end is
// harmless, but reordering would make players halfway through miss or repeat letters.
constexpr Later kLater[] = {
    {"37001*2",
     "瓜地里少两棵。我刨开看过：四十一个坑，有两个是空的。不是没出，是有人拿了。"
     "姑娘路上替我问一句。\n刀魁"},
    {"36012*1",
     "瓜地我去数了，空坑两个！两个！脚印也数了：一个坑边上有一双，另一个坑边上一只也没有。"
     "那人是飞走的！\n阿萝"},
    {"51003*1",
     "瓜籽？不是偷，是借！我只借了一颗，种在酒馆屋顶上。另一颗不是我。"
     "我替你追了三条街，没追着。原来追人这么累。\n燕阿九"},
    {"32002*3",
     "昨夜有人从我摊前过，怀里揣着颗籽。我问他买不买影子，他走出半条街，才回头说：不买。"
     "鞋上有堤泥。\n影娘"},
    {"36005*1",
     "《论修堤》第二页：堤上无故长出一苗，众人问是何草。小生答：容我翻书。翻了三日，它开花了。"
     "有辱斯文！\n铁扇书生"},
    {"36015*1",
     "打桩打到一半，脚边有棵苗。我让它走，它不走。这江边头一个不走的。"
     "我拿桩给它围了个院子。它姓沙。\n沙横江"},
    {"36011*1",
     "弟兄们听说堤上有苗，都来浇，一天浇了十七回。我怕淹着它，改请他们喝酒。来都来了！"
     "苗精神了，弟兄们倒了。\n雷彪"},
    {"36002*1",
     "瓜还没影，伙房先吵起来了：炒，还是炖？佛祖也有火气，贫僧把锅端了。"
     "端到堤上才想起来，人也没吃饭。\n铁臂头陀"},
    {"36010*1",
     "堤上吃饭一百二十张嘴，多出一棵瓜，也记了账：水，每日两瓢。水不要钱，瓢两文。"
     "浇水的是你师父，记你的。\n柳掌柜"},
    {"33003*3",
     "你师父来借锄头，说挖个小坑。还回来时刃上一层堤泥，没擦。锄头也是娃！"
     "我磨了半宿。磨石剩几块，你拿去。\n老秦"},
    {"36001*2",
     "瓜籽是为师拿的。堤上那三尺，顶着的是块旧匾，底下土松。瓜藤抓土。"
     "为师跟刀魁说过了。……还得再说一回。\n师父"},
    {"37001*2",
     "他来了，说对不住。上回那句，是三十年前的；这回这句，是瓜。两句我都收下了。"
     "瓜籽四十一颗，四十一棵，齐了。\n刀魁"},
    {"36018*1",
     "堤上的瓜熟了，谁摘？他说等人齐，几个算齐？从前三双筷子，如今他摆了一桌，"
     "你见过这么多筷子吗？\n陆沉"},
    {"36019*1",
     "姑娘，信送完了，明天没有。瓜有：瓜地里三十九个，屋顶上一个，堤上一个。"
     "大伙坐好了，都没带刀，等你的剑。\n老农"},
};

}  // namespace

// Can be called again with the same code: the insert is then ignored, changes() is 0 and no second
// mail is written. The SELECT from players gives no row for an unknown uuid, so he gets neither
// code nor mail.
void writeLetter(Desk& desk, const Value& uuid, const std::string& code, const std::string& gift,
                 const std::string& words) {
  desk.players.run("INSERT OR IGNORE INTO codes SELECT ?, 'awards', ?, uuid FROM players WHERE uuid = ?",
                   {code, gift, uuid.integer()});
  if (desk.players.changes())
    desk.players.run(
        "INSERT INTO mails (date, content, foruuid, exchange_code, exchange_data) "
        "VALUES (datetime(?, 'unixepoch', 'localtime'), ?, ?, ?, ?)",
        {desk.now, words, uuid.integer(), code, gift});
}

// Runs whenever mail is pulled, so it offers every letter earned so far and leaves it to
// writeLetter to drop the known ones.
void writeFromFriends(Desk& desk, const Value& uuid) {
  const Value record = heldRecord(desk.players, uuid);
  // Makes each code the player's own: "A0110-7" for uuid 7.
  const std::string whose = "-" + std::to_string(uuid.integer());
  for (const Letter& letter : kLetters)
    if (record["stage"][letter.won]["star"].integer() > 0)
      writeLetter(desk, uuid, letter.won + whose, letter.gift, letter.words);

  // The last chapter's is the first of these; the next one comes on another day.
  const Value sent = desk.players.first(
      "SELECT COUNT(*) AS letters, MAX(date) < date(?, 'unixepoch', 'localtime') AS due FROM mails "
      "WHERE foruuid = ? AND (exchange_code = ? OR exchange_code LIKE 'LATER%')",
      {desk.now, uuid.integer(), std::end(kLetters)[-1].won + whose});
  // The last chapter's letter alone counts 1, so LATER1 is next, from kLater[0]. With all 14 sent
  // the count is 15 and nothing follows. Deleted mail is only marked, so it still counts.
  const size_t next = size_t(sent["letters"].integer());
  // Dates compare as text, and a date with a time sorts after the bare date of the same day: a
  // letter from 23:59 makes the next one due at midnight, one from today doesn't. Before the first
  // of them due is NULL, and it must read as 0, or next - 1 would leave the table.
  if (sent["due"].integer() && next <= std::size(kLater))
    writeLetter(desk, uuid, "LATER" + std::to_string(next) + whose, kLater[next - 1].gift,
                kLater[next - 1].words);
}

}  // namespace webservice
