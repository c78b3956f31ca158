/*
 * Lists the player's titles with the current one marked, and puts on the one that is tapped. The
 * popup makes a row for each title in the same order as rows_, so the index that the list reports
 * finds its row. A pick moves the mark, stores the title, tells the caller and then closes.
 */
#include "game/growth/deeds/detailflaginfo.h"

#include "game/core/audio.h"
#include "game/player/profile.h"
#include "game/ui/colors.h"
#include "game/ui/csbloader.h"
#include "game/ui/softly.h"
#include "game/ui/util/bind.h"

namespace game {
using namespace engine;
namespace {

constexpr float kWide = 224, kHigh = 42;

}  // namespace

DetailFlagInfoItem::DetailFlagInfoItem(const TitlePart::Title& title)
    : title(title),
      bg1_(UIUtil::bindWidget(addChild(CsbLoader::createNode("ui2/DetailFlagInfoItem.csb")), "bg1")),
      equiped_(UIUtil::bindWidget(*bg1_.parent(), "equiped")),
      name_(UIUtil::bindWidget<Text>(*bg1_.parent(), "name")) {
  setSize({kWide, kHigh});
  setTouchable(true);
  setSwallows(false);
  setName("title_" + title.name);
  name_.setText(title.name);
  name_.setColor(inked(GameDataMgr::getFlagColorByLevel(title.lv)));
  setSelected(false);
}

void DetailFlagInfoItem::setSelected(bool on) {
  bg1_.setVisible(on);
  equiped_.setVisible(on);
  // Without the mark the name stands at 112, half of the row's width; with it, it moves left to
  // 75.
  name_.setX(on ? 75 : 112);
}

DetailFlagInfo::DetailFlagInfo(const ScreenArguments& arguments)
    : DetailPopup("ui2/DetailFlagInfo_vk2.csb", {}, posOf(arguments)),
      arguments_(arguments),
      list_(UIUtil::bindWidget<ListView>(contentnode, "flaglist")) {
  for (const TitlePart::Title& title : GameDataMgr::getFlags()) {
    // The list owns the row; rows_ keeps a plain pointer for moving the mark.
    rows_.push_back(&list_.append(Node::make<DetailFlagInfoItem>(title)));
    rows_.back()->setSelected(title.name == GameDataMgr::getCurFlag());
  }
  UIUtil::bindWidget(contentnode, "none").setVisible(rows_.empty());
  list_.onSelect([this](size_t index, bool end) {
    if (end) AudioUtil::press([this, index] { pick(index); });
  });
}

void DetailFlagInfo::pick(size_t index) {
  if (index >= rows_.size()) return;
  for (DetailFlagInfoItem* row : rows_) row->setSelected(row == rows_[index]);
  const TitlePart::Title& title = rows_[index]->title;
  GameDataMgr::setCurFlag(title.name, title.lv);
  GameDataMgr::save();
  // Comes after the title is set and saved, so the caller finds the new one.
  arguments_.call("callback");
  // Put off to a later step, so that the list's touch handler has returned before the popup begins
  // to close.
  after(0, [this] { closeSoftly(*this); });
}

}  // namespace game
