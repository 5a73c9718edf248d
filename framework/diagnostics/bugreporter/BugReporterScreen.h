#pragma once

#include <optional>

#include "engine/controls/Dropdown.h"
#include "engine/controls/TextInput.h"
#include "engine/scene/Component.h"
#include "engine/ui/graphic/RawImage.h"
#include "framework/diagnostics/bugreporter/BugReporter.h"

namespace Halvik::BugReporting {

// The form on which a tester writes a bug report. Each opening collects the logs and takes a screenshot.
class BugReporterScreen : public Component {
 public:
  static constexpr std::string_view NAME_KEY = "HALVIK_bug_reporter_name";

  // The provider must outlive the screen.
  void Initialize(IBugReporterDataProvider* provider);
  void Show() { Host().SetActive(true); }
  void OnClickSend();
  void OnClickCancel();

 private:
  friend struct BugReporterScreenType;

  void OnEnable() override;
  void OnDisable() override;
  void Reset();
  Sequence TakeScreenshot();
  void ShowPreview(const std::optional<Picture>& screenshot);
  BugReport MakeReport() const;
  void OnSent(bool success);

  Ref<SceneObject> _content;
  Ref<TextInput> _name;
  Ref<TextInput> _title;
  Ref<TextInput> _description;
  Ref<TextInput> _parentTask;
  Ref<RawImage> _screenshot;
  Ref<Dropdown> _priorityDropdown;
  Ref<Dropdown> _componentDropdown;
  Ref<SceneObject> _sendingSwitch;
  Ref<SceneObject> _nameRequiredSwitch;
  Ref<SceneObject> _titleRequiredSwitch;
  Ref<SceneObject> _failedSwitch;
  bool _resizeScreenshot = false;
  int _maxScreenshotBorderSize = 1024;

  IBugReporterDataProvider* _dataProvider = nullptr;  // null while reports are not allowed
  std::optional<BugReporter> _bugReporter;
  std::string _logs;
  bool _isSending = false;
  int _formNumber = 0;  // keeps a late answer to an abandoned report from closing the next one
};

// Gives the screen its data when it wakes. The game derives from it.
class BugReporterInitializer : public Component, public IBugReporterDataProvider {
 public:
  // True with developer tools and in public test builds.
  bool Enabled() override;

 protected:
  void Awake() override;

 private:
  friend struct BugReporterInitializerType;

  Ref<BugReporterScreen> _screen;
};

}  // namespace Halvik::BugReporting
