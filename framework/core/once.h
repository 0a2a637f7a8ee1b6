#pragma once

// Runs an action the first time only; one that throws may run again.
class Once {
 public:
  template <class Action>
  void exec(Action&& action) {
    if (mCnt == 0) action();
    ++mCnt;
  }

 private:
  int mCnt = 0;
};
