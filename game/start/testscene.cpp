/*
 * Builds a scrolling grid of buttons for trying out screens and for handling the account that is
 * logged in. The rows of a fixed table become buttons that open a screen by name with prepared
 * arguments, after a few buttons with actions of their own. Layers added to this scene replace one
 * another, which a weak pointer and a name keep track of. Deleting the player and making a tester
 * go through the web service and finish in its callbacks.
 */
#include "game/start/testscene.h"

#include "engine/draw/texture.h"
#include "game/core/constants.h"
#include "game/online/netfunctions.h"
#include "game/online/savesync.h"
#include "game/online/statutil.h"
#include "game/online/testers.h"
#include "game/start/dialogs/settingdlg.h"
#include "game/ui/csbloader.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

// The caption is both the text on the button and the name of its node, so it should differ from
// the others if the button is to be found by it.
struct Try {
  const char *caption, *screen;
  ScreenArguments arguments = {};
};

const std::vector<Try>& tries() {
  // Made once and kept until the program ends. The buttons hold references into it, so it must not
  // be changed or rebuilt once they exist.
  static const std::vector<Try> table = {
      {"商店", "app.layer.ShopDlg", {{"idx", 1}}},
      {"6元礼包", "app.layer.firstrechargeDlg"},
      {"48元礼包", "app.layer.Onsale48Dlg"},
      {"98元礼包", "app.layer.Onsale98Dlg"},
      {"玩家档案", "app.layer.ShowUserInfoDlg", {{"index", 1}}},
      {"客服名片", "app.layer.CustomerServiceDlg"},
      {"扫码名片", "app.layer.QRCodeDlg"},
      {"网页", "app.layer.WebViewLayer"},
      {"网页（二）", "app.layer.WebViewLayer", {{"twice", true}}},
      {"登录选择", "app.layer.LoginSelectDlg_back"},
      {"上传成绩", "app.layer.UploadLayer", {{"type", "tower"}, {"text", "把通天塔的成绩传上旧榜？"}}},
      {"获得提示", "app.layer.ObtainDlg"},
      {"八卦锁", "app.layer.BaguaLayer", {{"num", 4}}},
      {"旧武学", "app.layer.SkillLayer"},
      {"旧日功绩", "app.layer.ArchiveGrid"},
      {"境界对照", "app.layer.StageUpInfoDlg", {{"flstart", 1}, {"flend", 2}}},
      {"新的去处", "app.layer.lvlupJQDlg", {{"data", Value::Map{{"jqId", 2}}}}},
      {"江湖新路", "app.layer.lvlupJHDlg", {{"data", Value::Map{{"jhTag", "QHT"}}}}},
      {"章节", "app.items.Stage", {{"main", 1}}},
      {"旧选关", "app.layer.SubLevelSelect_backup", {{"main", 1}}},
      {"旧锻造", "app.layer.StrengthAllLayer_orig", {{"index", 1}}},
      {"旧福利卡", "app.layer.ShopDlg", {{"idx", 4}, {"old", true}}},
      {"旧任务", "app.item.TaskItem", {{"id", "7004001"}}},
      {"集市", "app.layer.ShopLayer", {{"idx", 1}}},
      {"神秘商店", "app.layer.MysteryShopLayer"},
      {"贵宾特权", "app.layer.VipDlg"},
      {"特惠卡", "app.layer.ActivityDlg"},
      {"梦中商人", "app.layer.DreamLayer", {{"type", 1}}},
      {"梦中抽签", "app.layer.DreamLayer", {{"type", 2}}},
      {"酒馆楼层", "app.layer.PubElevator"},
      {"酒馆排行", "app.layer.PubRankLayer"},
      {"百晓翁", "app.layer.PubBXSGuide"},
      {"酒馆问答", "app.layer.PubQALayer", {{"selectid", "1"}, {"content", "剑上的红布，是从哪儿漂来的？"}}},
      {"酒馆对话", "app.layer.ChatFrame", {{"selectid", "1"}, {"content", "你从哪儿来？"}}},
      {"漫画", "app.layer.ComicEnjoyLayer"},
      {"论坛", "app.layer.PubGameForumLayer"},
      {"故事页", "app.layer.PubStoryReaderLayer"},
      {"网页音乐", "app.layer.MusicEnjoyLayer_webview"},
      {"引导奖励", "app.layer.GuidePrizeDlg1"},
      {"成就奖励", "app.layer.GuidePrizeDlg2"},
      {"提示", "app.layer.HintDlg", {{"content", "去修炼秘籍？"}, {"btnStr", "我要去"}}},
      {"战斗说明", "app.layer.GuideLayer", {{"id", 1}}},
      {"奥义说明", "app.layer.GuideLayer", {{"id", 7}}},
      {"练武场", "app.scenes.LoadScene", {{"scene", SCENE_ID_TRAIN}, {"emids", "14001001#12001001"}}},
      {"旧主城", "app.scenes.MissionScene"},
      {"主城", "app.scenes.LoadScene"},
  };
  return table;
}

constexpr size_t kColumns = 5;
// A button is smaller than its cell, which leaves gaps of 216 - 196 = 20 across and 66 - 56 = 10
// down.
constexpr Size kButton{196, 56}, kCell{216, 66};

}  // namespace

void TestScene::init() {
  RootScene::init();
  setName("TestScene");
  for (const char* sheet : {"icons/package/packageicons.plist", "commonUI.plist"})
    pictures().loadSheet(sheet);
  addChild(CsbLoader::createNode("ui2/scenery.csb"));
  Panel& sheet = addChild(styled<Panel>("sheet"));
  sheet.setSize({1160, 660});
  sheet.setPosition(60, 30);
  auto& list = sheet.add<ListView>();
  list.setPosition(40, 40);
  // Five cells make 1080, which with 40 on either side fills the sheet's 1160. In height 40 + 580
  // leaves another 40 of the 660. Other columns or cells need a new sum here.
  list.setSize({kCell.width * kColumns, 580});

  const auto button = [](Node& row, size_t column, const char* caption, std::function<void()> click) {
    Button& one = row.addChild(styled<Button>("dark"));
    one.setName(caption);
    one.setText(caption);
    one.setSize(kButton);
    // The half aims at the middle of the cell: column 2 gives x = 216 * 2.5 = 540.
    one.setPosition(kCell.width * (column + 0.5f), kCell.height / 2);
    one.onClick(std::move(click));
  };
  const std::pair<const char*, std::function<void()>> ends[] = {{"删除账号", [this] { deleteUser(); }},
                                                                {"测试玩家", [this] { makeTester(); }},
                                                                {"注销", SettingDlg::leave},
                                                                {"退出游戏", [this] { close(); }}};
  const size_t count = tries().size() + std::size(ends);
  // Each turn makes one row, and min() keeps the last from running past the end: 52 buttons would
  // give ten full rows and one of 2.
  for (size_t first = 0; first < count; first += kColumns) {
    auto row = Node::make<Node>();
    row->setSize({kCell.width * kColumns, kCell.height});
    for (size_t i = first; i < std::min(first + kColumns, count); ++i) {
      const size_t column = i - first;
      // The actions in "ends" take the first places in spite of their name. With four of them, i =
      // 3 is the last action and i = 4 is entry 0 of the table, in the fifth column of the first
      // row.
      if (i < std::size(ends)) {
        button(*row, column, ends[i].first, ends[i].second);
        continue;
      }
      const Try& one = tries()[i - std::size(ends)];
      button(*row, column, one.caption, [&one] { Screens::open(one.screen, one.arguments); });
    }
    list.append(std::move(row));
  }
}

Node* TestScene::addUILayer(std::string_view name, const ScreenArguments& arguments) {
  // Only the names are compared: asked again with other arguments, the layer on show stays as it
  // is. When it has been closed and destroyed the weak pointer is empty, so the same name opens it
  // anew and the old name_ doesn't matter.
  if (shown_ && name_ == name) return shown_.get();
  // The old layer goes before the new one is made, so the two never lie on the scene together.
  if (shown_) shown_->removeFromParent();
  name_ = name;
  shown_ = RootScene::addUILayer(name, arguments);
  return shown_.get();
}

void TestScene::deleteUser() {
  nf::deleteUser(*this, [](const Value& answer) {
    // Only after a confirmed deletion does he leave; otherwise he stays here, still logged in, and
    // is told.
    answer["error_code"].integer() == 1 ? SettingDlg::leave() : UIUtil::toast("删除失败");
  });
}

// Another player with this record, to be met in the rankings.
void TestScene::makeTester() {
  // Works in steps: a new login is registered, its uuid comes back, and under that uuid go this
  // player's record and his ranking data. Without a uuid it stops before anything is uploaded.
  StatUtil::doMyStatistic("tester");
  nf::registerLoginTool(*this, [this](const Value& player) {
    const std::string uuid = player["uuid"].text();
    if (uuid.empty()) return UIUtil::toast("网络错误！");
    // Nobody waits for this upload: it has no callback and belongs to no scene. The ranking upload
    // starts right after it, and the message at the end speaks for that one alone.
    nf::uploadUserDataTool(kForever, nullptr, uuid, nf::pack(GameDataMgr::record()));
    nf::uploadRankDataTest(
        *this,
        [uuid](const Value& answer) {
          UIUtil::toast(answer["error_code"].integer() == 1 ? "测试玩家 " + uuid : "网络错误！");
        },
        uuid);
  });
}

void TestScene::close() { UIUtil::promptExit(*this); }

}  // namespace game
