#pragma once

#include <cstddef>
#include <memory>

// What "frame-merge" and "frame-small" do, for cases that are measured against them.

namespace Bench {

class FrameTree {
 public:
  explicit FrameTree(std::size_t bytes);  // a frame has about so many
  ~FrameTree();

  void MergeFrame();
  void MergeSmallAnswer();

 private:
  struct Live;
  std::unique_ptr<Live> _live;
};

}  // namespace Bench
