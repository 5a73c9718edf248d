/*
 * Lets tests run UI components under a canvas with working services, while the texts and the clock
 * stay under the test's control. A test fills Localization->Texts, creates components with Add,
 * sets their fields by name with Write and checks what they show. Hub events wait until Deliver is
 * called.
 */
#pragma once

#include <map>

#include "engine/base/Type.h"
#include "engine/ui/graphic/Label.h"
#include "framework/core/engine/CoroutineRunner.h"
#include "framework/ui/text/SmartStringsFormatter.h"
#include "tests/engine/controls/ControlTest.h"
#include "tests/framework/core/CoreFixture.h"

namespace Halvik {

// Translates from a map. An unknown tag translates to itself.
class TestLocalization : public ILocalization {
 public:
  // The transparent comparison lets find take a string_view without building a string.
  std::map<std::string, std::string, std::less<>> Texts;

  std::string Translate(std::string_view tag, TextArguments args) override {
    std::string text;
    TryTranslate(text, tag, args);
    return text;
  }
  std::string Translate(std::int32_t tag, TextArguments args) override { return Translate(std::to_string(tag), args); }
  bool TryTranslate(std::string& result, std::string_view tag, TextArguments args) override {
    const auto found = Texts.find(tag);
    result = found == Texts.end() ? tag : found->second;
    if (!args.empty()) result = Format(result, args);
    // An unknown tag still fills the result, with the tag itself, so callers must use the return
    // value to tell the cases apart.
    return found != Texts.end();
  }
  std::string Format(std::string_view text, TextArguments args) override { return _formatter.Format(text, args); }

 private:
  SmartStringsFormatter _formatter{[] { return "en"; }};
};

// A canvas, simulated touch input and the framework's services, with a manually stepped clock.
class ViewTest : public ControlTest {
 protected:
  ViewTest() {
    Core->AddService<ILocalization>(Localization);
    Core->AddSceneService<ICoroutineRunner>(&SceneObject::Create("runner").AddComponent<CoroutineRunner>());
  }
  ~ViewTest() override {
    // Scene objects go first, while the services they may use during destruction are still
    // registered.
    SceneTree::DestroyAll();
    Services::SetServiceLocator(nullptr);
  }

  // Delivers pending hub events.
  void Deliver() { Core->Tick(); }

  template <class T>
  T& Add(const std::string& name = "object", SceneObject* parent = nullptr) {
    return SceneObject::Create(name, parent == nullptr ? Root : parent).AddComponent<T>();
  }
  // Sets a field from its template text.
  template <class T>
  static void Write(T& object, std::string_view field, std::string_view text) {
    const MemberInfo* member = Type::Of(typeid(object)).FindField(field);
    ASSERT_NE(member, nullptr) << field;
    // Only text that begins with a bracket is read as JSON; other text goes to the field type's
    // own parser.
    const bool isJson = text.starts_with('[');
    // typeid names the most derived type, so the field must be located from the start of that
    // complete object, which is the address this cast yields.
    void* place = member->In(dynamic_cast<void*>(&object));
    const auto read = [&](JsonReader& reader) { member->Value->Read(reader, place); };
    const auto fail = [](std::string_view message, std::string_view) { ADD_FAILURE() << message; };
    ASSERT_TRUE(isJson ? ReadJsonText(text, read, fail) : member->Value->Parse(text, place)) << field << " " << text;
  }

  // Folder and Clock must be declared before Core, whose initializer uses both.
  TemporaryFolder Folder;
  std::shared_ptr<SteppedClock> Clock = std::make_shared<SteppedClock>(1'700'000'000);
  std::shared_ptr<ServiceLocator> Core =
      ServiceLocator::Create({.FileStorage = std::make_shared<FileStorage>(Folder.Path()), .Clock = Clock});
  std::shared_ptr<TestLocalization> Localization = std::make_shared<TestLocalization>();
};

}  // namespace Halvik
