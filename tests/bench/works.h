// What the bench measures. Each work runs in a process of its own and answers one number.
#pragma once
#include <functional>
#include <vector>

struct Work {
  const char* name;
  const char* unit;
  double goal;
  const char* peer;  // what the best well-kept general engine reaches
  bool draws;        // the graphics library really draws; otherwise only the engine's own time counts
  double (*run)();
};
const std::vector<Work>& works();

// In milliseconds, after some rounds that don't count.
double median(const std::function<void()>& work, int warmUp = 120, int times = 600);

double fighters();
double stageLogic();
double stageDrawn();
double bagOpens();
double bagScrolls();
double ranking();
