#pragma once

#include <cstddef>
#include <memory>

// The workloads of "frame-merge" and "frame-small", for use as references in other cases.

namespace Bench {

class FrameTree {
 public:
  explicit FrameTree(std::size_t bytes);  // approximate frame size
  ~FrameTree();

  void MergeFrame();
  void MergeSmallAnswer();

 private:
  struct Live;
  std::unique_ptr<Live> _live;
};

}  // namespace Bench
