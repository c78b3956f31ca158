/*
 * Teaches engine::Play the words with which a play looks into the game and drives it. A reader
 * turns its key into a Value; a command gets the rest of its line as one text and takes it apart
 * itself, mostly with string streams. The commands call the same managers, switches and screens
 * that the game uses, so their effects stay for the commands after them. "record" replaces the
 * whole record and therefore belongs before words that build on it, such as "win", "give" or
 * "wear".
 */
#include "game/start/playwords.h"

#include <sstream>
#include <stdexcept>

#include "engine/app/play.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/scene/director.h"
#include "engine/system/http.h"
#include "engine/system/store.h"
#include "game/core/audio.h"
#include "game/core/notification.h"
#include "game/core/purchases.h"
#include "game/core/switches.h"
#include "game/online/httpclient.h"
#include "game/player/bag.h"
#include "game/player/clothes.h"
#include "game/player/goods.h"
#include "game/player/lessonmarks.h"
#include "game/player/newday.h"
#include "game/player/playerlevel.h"
#include "game/player/ports.h"
#include "game/player/results.h"
#include "game/player/rewards.h"
#include "game/player/session.h"
#include "game/player/skills.h"
#include "game/player/stages.h"
#include "game/player/weapons.h"
#include "game/start/nativecallbacks.h"
#include "game/ui/playerui.h"
#include "game/ui/screens.h"
#include "game/ui/util/likes.h"
#include "game/ui/util/lvlups.h"
#include "game/ui/util/newcomer.h"

namespace game {
namespace {

using engine::Value;

// A number that is left out keeps its 1: "2" means stage 2-1, and an empty text 1-1.
void freshRecord(const std::string& stage) {
  int main = 1, sub = 1;
  std::istringstream(stage) >> main >> sub;
  SaveRecord fresh;
  // Only the AccountPart is copied, and it must be read before setRecord puts the new record in
  // place of the old. The rest starts with its defaults.
  static_cast<AccountPart&>(fresh) = GameDataMgr::record();  // whose it is: a restart finds it again
  GameDataMgr::setRecord(std::move(fresh));
  GameDataMgr::skipAllGuide();
  GameDataMgr::session().isSignPoped = true;  // nothing opens by itself
  NewDay::begin();
  // For "2 4", chapter 1 is passed from its first stage to getSubTotal(), chapter 2 only from 1 to
  // 3. Passing 2-3 opens 2-4, which stays unplayed. For "1 1" the inner loop doesn't run at all.
  for (int chapter = 1; chapter <= main; ++chapter)
    for (int passed = 1; passed <= (chapter == main ? sub - 1 : StageMgr::getSubTotal()); ++passed)
      StageMgr::unLockNext(chapter, passed);
}

// The words are the item, its grade and then any number of stones. Without a grade it is 1.
void wear(const std::string& piece) {
  std::string what;
  int grade = 1;
  std::istringstream words(piece);
  words >> what >> grade;
  std::vector<std::string> stones;
  for (std::string stone; words >> stone;) stones.push_back(stone);
  for (const ItemId& id : PackageDataManager::addItem(what)) {
    // The grade is raised step by step and stops at the piece's own limit: asked for 9 where the
    // limit is 6, it ends at 6. A piece that already starts higher is left as it is.
    while (PackageDataManager::getPJ(id) < std::min(grade, PackageDataManager::getEquipLimitPJById(id)))
      PackageDataManager::addPJ(id);
    const auto bind = [&](const ItemId& soul) { PackageDataManager::setQHData(id, soul, soul); };
    int socket = 0;
    // A soul is first added as an item and then bound by the id this returns; a gem is set by its
    // number. Only gems move the socket on: gem, soul, gem fills sockets 1 and 2.
    for (const ItemId stone : stones) {
      if (stone.isSoul())
        bind(PackageDataManager::addItem(stone)[0]);
      else
        PackageDataManager::setXQData(id, ++socket, stone.number());
    }
    // The first two digits decide: "22" is put on as clothes, anything else is taken as a weapon.
    what.starts_with("22") ? GameDataMgr::setCurClothes(id) : GameDataMgr::setCurWeapon(id);
  }
}

// To the web service of this play, which answers with what was wrong.
void tellService(const std::string& command) {
  engine::HttpRequest request;
  request.method = "POST";
  request.address = switches().CONFIG_SERVER_MAIN_ADDRESS + "/play";
  request.headers = {{"Play-Time", engine::numberText(engine::clock().now())}};
  request.body = command;
  // The answer comes after this function has returned, so the lambda keeps its own copy of the
  // command for the log. A status of 200 passes in silence.
  engine::request(std::move(request), engine::kForever, [command](const engine::HttpAnswer& answer) {
    if (answer.status != 200) engine::logError("do service " + command + ": " + answer.error + answer.body);
  });
}

void open(const std::string& what) {
  std::istringstream words(what);
  std::string name, argument;
  words >> name;
  ScreenArguments arguments;
  // "idx=2" sets "idx" to the text "2". Words are split at blanks, so a value can't hold one, and
  // a word without "=" is passed over. A value that begins with a bracket or brace is parsed into
  // a list or map; if that fails it stays text.
  while (words >> argument) {
    const size_t at = argument.find('=');
    if (at == std::string::npos) continue;
    const std::string text = argument.substr(at + 1);
    const bool isMore = text.starts_with('[') || text.starts_with('{');
    const std::optional<Value> list = isMore ? Value::parse(text) : std::nullopt;
    arguments.data.set(argument.substr(0, at), list ? *list : Value(text));
  }
  if (!Screens::knows(name)) return engine::logError("do open " + name + ": there is no such screen");
  Screens::open(name, arguments);
}

// The record is written out before the store is read again, so that what was played until now is
// found there. The process itself goes on: what was bound at the start stays bound.
void restart() {
  GameDataMgr::writeNow();
  engine::store().reload();
  audio::stopAllSounds();
  UIUtil::forgetLvlUps();
  Screens::open("app.scenes.HotUpdateScene");
}

}  // namespace

void addPlayWords() {
  using engine::Play;
  Play::addReader("save", [](const std::string& path) {
    // The record is written out anew from memory at each question, so changes that aren't saved
    // yet are seen too. Without a path the whole of it is the answer.
    const Value record = GameDataMgr::record().write();
    return path.empty() ? record : record.path(path);
  });
  Play::addReader("switch", [](const std::string& key) { return Value(engine::store().text(key)); });
  Play::addReader("music", [](const std::string&) { return Value(audio::heardMusic()); });
  Play::addCommand("record", freshRecord);
  Play::addCommand("win", [](const std::string& stage) {
    int main = 1, sub = 1;
    std::istringstream(stage) >> main >> sub;
    Results::winStage(main, sub, 60, 0, 0);
  });
  Play::addCommand("taught", [](const std::string& lessons) {
    // All lessons are cleared first, so an empty text leaves none of them over. Reading stops at
    // the first word that isn't a number.
    GameDataMgr::clearGuide();
    std::istringstream marks(lessons);
    for (int mark; marks >> mark;) GameDataMgr::setGuide(mark);
  });
  Play::addCommand("give", [](const std::string& items) { GameDataMgr::handleRewards(parseItemStr(items)); });
  Play::addCommand("level", [](const std::string& level) {
    // The player's UI is unbound while the level jumps and bound again afterwards, so it isn't
    // called for the change. The cast says which port is meant. The notification at the end lets
    // the display catch up, and has to come after the new level is set.
    ports().bind((PlayerPorts::Ui*)nullptr);  // nothing of it is left to be told
    PlayerDataManager::setPlayerLvl(int(Value(level).integer()));
    GameDataMgr::refreshSkillUnlockStatus();
    bindPlayerUi();
    Notification::postNotification("UPDATE_ROLEINFO_UI");
  });
  Play::addCommand(
      "score", [](const std::string& score) { StageMgr::setStarAndScore(1, 1, 3, Value(score).integer()); });
  Play::addCommand("wear", wear);
  Play::addCommand("hone", [](const std::string& piece) { PackageDataManager::addExp(piece, 1e9); });
  Play::addCommand("open", open);
  Play::addCommand("guide", [](const std::string& id) { UIUtil::showGuide(int(Value(id).integer())); });
  Play::addCommand("background", [](const std::string&) { engine::director().background(true); });
  Play::addCommand("foreground", [](const std::string&) { engine::director().background(false); });
  Play::addCommand("pay", [](const std::string& goods) {
    purchases().doOnlinePay(goods, GameDataMgr::getGoodsData(goods, true, false).price, goods);
  });
  Play::addCommand("like", [](const std::string& player) { UIUtil::doThumbsUp(player, 1); });
  Play::addCommand("logout", [](const std::string&) { onSDKLogOut(); });
  Play::addCommand("prologue", [](const std::string&) { switches().STARTS_IN_TOWN = false; });
  Play::addCommand("restart", [](const std::string&) { restart(); });
  Play::addCommand("service", tellService);
  Play::addCommand("patience", [](const std::string& seconds) {
    HttpClient::HTTP_TIMEOUT = engine::Value(seconds).number(HttpClient::HTTP_TIMEOUT);
  });
  // Only "off" cuts the network and only "wifi" counts as such. Any other word, "on" among them,
  // means connected without wifi.
  Play::addCommand("network",
                   [](const std::string& state) { engine::setNetwork(state != "off", state == "wifi"); });
  Play::addCommand("developer", [](const std::string&) { switches().openAll(); });
  Play::addCommand("fault", [](const std::string&) {
    // Thrown from a posted callback, not here, so the error comes up in the director's run and not
    // inside the command.
    engine::director().post([] { throw std::runtime_error("asked for by the play"); });
  });
}

}  // namespace game
