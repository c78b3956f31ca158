// What the people of the story write to her: a letter for each chapter that she has won.
#include "tools/webservice/operations.h"

namespace webservice {
namespace {

struct Letter {
  const char *won, *gift, *words;  // beside a gift a page holds four lines of twenty
};
constexpr Letter kLetters[] = {
    {"A0110", "36010*1",
     "你请的散伙酒，喝了三天没散成。弟兄们下了山又上来，说碗忘了拿。来都来了，接着喝！"
     "留你一壶，我就闻了闻。\n雷彪"},
    {"A0210", "36015*1",
     "我在岸上坐了一天。江从跟前过，看也不看我。锚捞上来了，往后拴什么，还没想好。"
     "鱼给你，都姓沙，不用叫它们。\n沙横江"},
    {"A0310", "32002*2",
     "灯灭以后，我睡了三天，头一回没人踩我的影子。影子留着没用，不如摆个摊。"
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

}  // namespace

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

void writeFromFriends(Desk& desk, const Value& uuid) {
  const Value record = heldRecord(desk.players, uuid);
  for (const Letter& letter : kLetters)
    if (record["stage"][letter.won]["star"].integer() > 0)
      writeLetter(desk, uuid, letter.won + ("-" + std::to_string(uuid.integer())), letter.gift, letter.words);
}

}  // namespace webservice
