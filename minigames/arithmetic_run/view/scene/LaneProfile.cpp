#include "minigames/arithmetic_run/view/scene/LaneProfile.h"

#include <algorithm>

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/space/MeshGraphic.h"
#include "minigames/arithmetic_run/controller/LevelProceduralGrid.h"

namespace Zemlo::ArithmeticRun {

TYPE_AS(LaneProfileFaceType, LaneProfile::Face, void) {
  Field("from", &LaneProfile::Face::From);
  Field("to", &LaneProfile::Face::To);
}
TYPE(LaneProfile, Component) {
  Field("_faces", &LaneProfile::_faces);
  Field("_blockLength", &LaneProfile::_blockLength);
  Requires<MeshGraphic>();
}

void LaneProfile::OnEnable() {
  const auto* segment = Host().GetComponentInParent<LevelProceduralGrid>();
  if (segment == nullptr || _faces.empty()) return;
  auto mesh = std::make_shared<Mesh>();
  const float stretch = static_cast<float>(segment->Width()) / 6;
  const auto add = [&](Vector2 place, std::int32_t distance, Vector2 uv) {
    mesh->Vertices.push_back({place.X * stretch, place.Y, static_cast<float>(distance)});
    mesh->Uvs.push_back(uv);
  };
  // The colours of a cell reach to its middle, because neighbouring pixels are mixed.
  constexpr float Margin = 0.1f;
  const float columnWidth = 1 / static_cast<float>(_faces.size());
  for (std::int32_t row = 0; row < segment->Length(); ++row) {
    const bool isSecond = row / std::max(_blockLength, 1) % 2 == 1;
    const float v = isSecond ? 0.75f : 0.25f;
    for (std::size_t face = 0; face < _faces.size(); ++face) {
      const auto first = static_cast<std::uint32_t>(mesh->Vertices.size());
      const float left = (static_cast<float>(face) + Margin) * columnWidth;
      const float right = (static_cast<float>(face + 1) - Margin) * columnWidth;
      add(_faces[face].From, row, {left, v});
      add(_faces[face].To, row, {right, v});
      add(_faces[face].From, row + 1, {left, v});
      add(_faces[face].To, row + 1, {right, v});
      mesh->Triangles.insert(mesh->Triangles.end(), {first, first + 2, first + 1, first + 1, first + 2, first + 3});
    }
  }
  Host().GetComponent<MeshGraphic>()->SetMesh(std::move(mesh));
}

}  // namespace Zemlo::ArithmeticRun
