// Stands where a phone would show a web page: the desktop tells so and offers to open it in the browser.
#pragma once
#include <string>

#include "engine/widget/widget.h"

namespace engine {

class DesktopWebView : public Panel {
 public:
  explicit DesktopWebView(std::string address = "",
                          const std::string& text = "这里显示网页，请在浏览器中查看。");
  void load(std::string address);  // other than http and https: the button is off
  const std::string& address() const { return address_; }
  void setSize(Size s) override;

 private:
  std::string address_;
  Label* text_ = nullptr;
  Button* open_ = nullptr;
};

}  // namespace engine
