/*
 * Shows long texts in two windows, with labels that makeText() wraps to a given width. The notice
 * scrolls in a list view; the info window puts a short text straight into its panel and builds a
 * scroll view when the text is higher than that. Both tie the player's other way on to the same
 * exit as their button.
 */
#include "game/start/dialogs/textdlgs.h"

#include <algorithm>

#include "engine/widget/scroll.h"
#include "game/online/dataeye.h"
#include "game/ui/colors.h"
#include "game/ui/util/bind.h"
#include "game/ui/util/keys.h"

namespace game {
using namespace engine;
namespace {

constexpr float kLine = 36;
constexpr float kBar = 18;  // room beside the text for the bar that shows how far one has read

New<Label> makeText(const std::string& content, float size, float width) {
  auto label = Node::make<Label>(content, size, Label::kTextFont);
  label->setColor(kInk);
  label->setLineHeight(kLine);
  // With the width alone given, the height follows from the wrapped text, and both windows measure
  // it afterwards.
  label->setBox(width);
  return label;
}

}  // namespace

GameNoticeDlg::GameNoticeDlg(const ScreenArguments& data) : BaseDlg("ui2/GameNoticeDlg.csb") {
  ListView& list = UIUtil::bindWidget<ListView>(*contentnode, "listview");
  auto text = makeText(data["content"].text(), 24, list.width() - kBar);
  text->setName("msg");
  // At least as high as the list: a text of 200 in a list of 500 gets 500, one of 900 keeps 900.
  text->setBox(list.width() - kBar, std::max(list.height(), text->height()));
  list.append(std::move(text));
  Button& sure = UIUtil::bindTouchEvent_CCBUTTON(*contentnode, "btn_close", [this] {
    DataEye::remainsStat("notice_btn_sure");
    exit();
  });
  // Goes through the button, so that the statistic is counted this way too.
  UIUtil::onlyWayOn(*this, [&sure] { sure.click(); });
}

GameInfoDlg::GameInfoDlg(const ScreenArguments& data) : BaseDlg("ui2/GameInfoDlg.csb") {
  Panel& panel = UIUtil::bindWidget<Panel>(*contentnode, "pageview_pannel");
  auto text = makeText(data["content"].text(), 22, panel.width() - 2 * kBar);
  text->setAlign(data["center"].truth() ? Align::Center : Align::Left);
  // Held by the middle of its top edge, so both branches put it at the upper end of what holds it.
  text->setAnchor(0.5f, 1);
  const float height = text->height();
  if (height > panel.height()) {
    ScrollView& scroll = panel.addChild(styled<ScrollView>("scroll"));
    scroll.setSize(panel.size());
    scroll.setInnerSize({panel.width(), height});
    text->setPosition(panel.width() / 2, height);
    scroll.inner().addChild(std::move(text));
    scroll.jumpToTop();
  } else {
    text->setPosition(panel.width() / 2, panel.height());
    panel.addChild(std::move(text));
  }
  UIUtil::bindTouchEvent_CCBUTTON(*contentnode, "btn_sure", [this] { exit(); });
  UIUtil::onlyWayOn(*this, [this] { exit(); });
}

}  // namespace game
