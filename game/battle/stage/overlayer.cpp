#include "game/battle/stage/overlayer.h"

#include "engine/draw/sprite.h"
#include "engine/widget/widget.h"
#include "game/battle/stage/basescene.h"
#include "game/player/results.h"
#include "game/player/stages.h"
#include "game/ui/csbloader.h"
#include "game/ui/squareicon.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

constexpr const char* kGrades[] = {"", "甲", "乙", "丙"};

}  // namespace

void OverLayer::init() {
  BaseScene& battle = *BaseScene::running();
  add<ColorLayer>(Color{0, 0, 0, 255}, 0).run(fadeTo(0.4, 120));
  listenTouch({});
  listenBack([&battle] { battle.ending.backHome(); });
  auto& sheet = add<Panel>();
  sheet.setBackground("#dialog.png");
  sheet.setAnchor(0.5f, 0.5f);
  sheet.setSize({720, 420});
  sheet.setPosition(kScreen.width / 2, 390);
  const bool isWon = arguments_["result"].truth();
  auto& title = sheet.add<Label>(isWon ? "胜" : "败", 72.f);
  title.setAnchor(0.5f, 0.5f);
  title.setColor(isWon ? Color::hex(0xc23a22) : Color::hex(0x57504a));
  title.setPosition(360, 340);
  if (isWon) showWin(sheet);

  const auto button = [this](const char* style, const char* name, const char* text, float x,
                             std::function<void()> f) {
    auto made = styled<Button>(style);
    made->setName(name);
    made->setText(text);
    made->setPosition(x, 90);
    made->onClick(std::move(f));
    addChild(std::move(made));
  };
  button("dark", "btn_home", "回城", 400, [&battle] { battle.ending.backHome(); });
  button(isWon ? "dark" : "red", "btn_again", "再战", 640, [&battle] { battle.ending.replay(); });
  if (isWon) button("red", "btn_next", "前行", 880, [this] { goOn(); });
}

void OverLayer::showWin(Node& sheet) {
  const BaseScene& battle = *BaseScene::running();
  const Results::StageEnd end =
      Results::winStage(battle.main, battle.sub, arguments_["time"].number(), arguments_["hp"].number(),
                        int(arguments_["combo"].integer()));
  Results::endStage(battle.relieveTimesCount);
  auto& grade = sheet.add<Label>(std::string("评级 ") + kGrades[end.grade.star], 36.f);
  grade.setAnchor(0.5f, 0.5f);
  grade.setColor(Color::hex(0x1c1a19));
  grade.setPosition(360, 250);
  float x = 360 - 55 * float(battle.dropsGet.size() - 1);
  for (const Reward& drop : battle.dropsGet) {
    sheet.addChild(UIUtil::createIconItem(drop.id, drop.num)).setPosition(x, 140);
    x += 110;
  }
}

void OverLayer::goOn() {
  BaseScene& battle = *BaseScene::running();
  const bool isLast = battle.sub >= StageMgr::getSubTotal();
  battle.ending.nextScene(battle.main + isLast, isLast ? 1 : battle.sub + 1);
}

}  // namespace game
