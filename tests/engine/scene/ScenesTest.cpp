/*
 * Checks that a scene registered by name is built as one root object, found again, replaced and
 * unloaded. The fixture registers a builder that makes two children with a component each and
 * another that throws, and the tests compare the roots of the scene tree with the references they
 * hold.
 */
#include "engine/scene/Scenes.h"
#include "tests/engine/scene/SceneTest.h"

namespace Engine {
namespace {

class Part : public Component {
 public:
  bool SawTheOther = false;

 protected:
  // For the part that Find returns, the left side is false, so its result rests on the parent
  // already having both children.
  void Awake() override { SawTheOther = SceneTree::Find<Part>() != this || Host().Parent()->Children().size() == 2; }
};

}  // namespace

class ScenesTest : public SceneTest {
 protected:
  ScenesTest() {
    Scenes::Register("town", [](SceneObject& root) {
      SceneObject::Create("house", &root).AddComponent<Part>();
      SceneObject::Create("tree", &root).AddComponent<Part>();
    });
    Scenes::Register("broken", [](SceneObject&) { throw std::runtime_error("no template"); });
  }
  static std::string Names() {
    std::string names;
    for (const auto& root : SceneTree::Roots()) names += root->Name() + " ";
    return names;
  }
};

TEST_F(ScenesTest, ASceneIsCompleteBeforeItsComponentsWake) {
  SceneObject& town = Scenes::Add("town");
  EXPECT_TRUE(town.Find("house")->GetComponent<Part>()->SawTheOther);
  EXPECT_EQ(&Scenes::Add("town"), &town);
  EXPECT_TRUE(Scenes::Unload("town"));
  EXPECT_FALSE(Scenes::IsLoaded("town")) << "takes effect immediately";
  EXPECT_FALSE(Scenes::Unload("town"));
}

TEST_F(ScenesTest, OpenDestroysRootsThatAreNotKeptAlive) {
  SceneObject::Create("services").KeepAlive();
  SceneObject::Create("loose");
  Ref<SceneObject> first = &Scenes::Add("town");
  SceneObject& second = Scenes::Open("town");
  // Names and the reference are read after a frame, which leaves room for destruction that
  // completes during the step.
  FrameLoop::Step();
  EXPECT_EQ(Names(), "services town ");
  EXPECT_FALSE(first);
  EXPECT_EQ(Scenes::Find("town"), &second);
}

TEST_F(ScenesTest, AFailedOpenKeepsTheOldScene) {
  SceneObject& town = Scenes::Add("town");
  // Neither a throwing builder nor an unregistered name may cost the scene that is already there.
  EXPECT_THROW(Scenes::Open("broken"), std::runtime_error);
  EXPECT_THROW(Scenes::Open("unknown"), std::runtime_error);
  FrameLoop::Step();
  EXPECT_EQ(Names(), "town ");
  EXPECT_EQ(Scenes::Find("town"), &town);
}

}  // namespace Engine
