/*
 * Builds a panel with a centred text and a button that hands the current address to the shell. The
 * constructor creates both children before it calls setSize and load, since these use them.
 */
#include "engine/widget/webview.h"

#include "engine/system/shell.h"
#include "engine/widget/layout.h"

namespace engine {

DesktopWebView::DesktopWebView(std::string address, const std::string& text) {
  setAnchor(0.5f, 0.5f);
  text_ = &add<Label>(text, 28);
  text_->setColor(Color::hex(0x1c1a19));
  text_->setAlign(Align::Center);
  open_ = &addChild(styled<Button>("red"));
  open_->setText("在浏览器中打开");
  open_->setSize({260, 68});
  open_->setName("btn_browser");
  // Reads the address at the click, so a later load needs no new handler.
  open_->onClick([this] { shell().openAddress(address_); });
  setSize({960, 552});
  load(std::move(address));
}

void DesktopWebView::load(std::string address) {
  address_ = std::move(address);
  open_->setEnabled(address_.starts_with("http://") || address_.starts_with("https://"));
}

void DesktopWebView::setSize(Size s) {
  Panel::setSize(s);
  text_->setBox(s.width - 40);
  text_->setPosition(s.width / 2, s.height / 2 + 50);
  open_->setPosition(s.width / 2, s.height / 2 - 50);
}

}  // namespace engine
