// Covers over the whole scene: while one lies there nothing below it can be touched, nor closed by the back
// key. They go with their scene.
#pragma once
#include <functional>

#include "engine/scene/node.h"

namespace game::UIUtil {

void transitionFade(std::function<void()> callback);     // comes while all is black
void transitionLoading(std::function<void()> callback);  // comes under a spinner
void showLoading();                                      // one at a time: one hideLoading() always clears it
void hideLoading();
bool isLoading();
void addSwallowTouchLater();  // unseen
void hideSwallowTouchLater();
engine::Node& createSwallowTouchLayer(engine::Node& parent);
void createAlphaBlackBackGround(engine::Node* parent = nullptr, bool fade = true, double seconds = 0.4);

}  // namespace game::UIUtil
