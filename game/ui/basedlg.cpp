/*
 * Builds a dialog over a dimmed background, from a layout file if one is named, and lets the back
 * key click the same close button that a touch does.
 */
#include "game/ui/basedlg.h"

#include "game/core/audio.h"
#include "game/ui/csbloader.h"
#include "game/ui/softly.h"
#include "game/ui/util/bind.h"

namespace game {
using namespace engine;

BaseDlg::BaseDlg(std::string_view file) {
  greyLayer = &dimBelow(*this);
  if (!file.empty()) {
    layout = &addChild(CsbLoader::createNode(file));
    contentnode = &UIUtil::bindWidget(*layout, "contentnode");
    UIUtil::bindWidget<Panel>(*layout, "swallowlayer").setTouchable(true);
  }
  listenBack([this] {
    // Looked up at each press, so a button that a subclass adds or removes later counts.
    if (auto* close = contentnode ? contentnode->find<Widget>("btn_close") : nullptr) close->click();
  });
  audio::playSound(AudioUtil::UIEffect.at("openLayer"));
}

void BaseDlg::onEnter() { openSoftly(*this); }

void BaseDlg::exit() {
  if (!parent()) return;  // closed already
  audio::playSound(AudioUtil::UIEffect.at("closeLayer"));
  closeSoftly(*this);
}

}  // namespace game
