#include "framework/diagnostics/bugreporter/BugReporterScreen.h"

#include "engine/app/Application.h"
#include "engine/app/Preferences.h"
#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/IDevTools.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/core/engine/TextureReader.h"
#include "framework/core/files/FileStorageExtensions.h"

namespace Halvik::BugReporting {

TYPE(BugReporterScreen, Component) {
  Field("_content", &BugReporterScreen::_content);
  Field("_name", &BugReporterScreen::_name);
  Field("_title", &BugReporterScreen::_title);
  Field("_description", &BugReporterScreen::_description);
  Field("_parentTask", &BugReporterScreen::_parentTask).Optional();
  Field("_screenshot", &BugReporterScreen::_screenshot);
  Field("_priorityDropdown", &BugReporterScreen::_priorityDropdown).Optional();
  Field("_componentDropdown", &BugReporterScreen::_componentDropdown).Optional();
  Field("_sendingSwitch", &BugReporterScreen::_sendingSwitch);
  Field("_nameRequiredSwitch", &BugReporterScreen::_nameRequiredSwitch);
  Field("_titleRequiredSwitch", &BugReporterScreen::_titleRequiredSwitch);
  Field("_failedSwitch", &BugReporterScreen::_failedSwitch);
  Field("_resizeScreenshot", &BugReporterScreen::_resizeScreenshot);
  Field("_maxScreenshotBorderSize", &BugReporterScreen::_maxScreenshotBorderSize);
  Handler("Show", &BugReporterScreen::Show);
  Handler("OnClickSend", &BugReporterScreen::OnClickSend);
  Handler("OnClickCancel", &BugReporterScreen::OnClickCancel);
}

TYPE(BugReporterInitializer, Component) {
  Field("_screen", &BugReporterInitializer::_screen);
}

namespace {

constexpr int LowPriority = 3;
constexpr float PreviewSize = 200;

void FillDropdown(const Ref<Dropdown>& dropdown, const std::vector<std::string>& options, int selected) {
  if (!dropdown) return;
  dropdown->ClearOptions();
  dropdown->AddOptions(options);
  dropdown->SetValue(selected);
}

}  // namespace

bool BugReporterInitializer::Enabled() {
  const IDevTools* tools = Services::Initialized() ? Services::Core()->DevTools.get() : nullptr;
  return (tools != nullptr && tools->Enabled()) || DeviceInfo::IsPTR();
}

void BugReporterInitializer::Awake() {
  if (_screen) _screen->Initialize(this);
}

void BugReporterScreen::Initialize(IBugReporterDataProvider* provider) {
  if (provider == nullptr || !provider->Enabled() || !Services::Initialized()) return;
  _dataProvider = provider;
  _bugReporter.emplace(*Services::Core(), [provider] { return provider->ServerUrl(); });
}

void BugReporterScreen::OnEnable() {
  if (!_bugReporter) {
    Host().SetActive(false);
    return;
  }
  Application::BackPressed().Add(this, &BugReporterScreen::OnClickCancel);
  _logs = _bugReporter->CollectLogs();
  ChangeActive(_content, false);  // keeps the form out of the screenshot
  Reset();
  _name->SetText(Preferences::GetText(NAME_KEY));
  StartSequence(TakeScreenshot());
}

void BugReporterScreen::OnDisable() {
  Application::BackPressed().Remove(this, &BugReporterScreen::OnClickCancel);
}

void BugReporterScreen::Reset() {
  ++_formNumber;
  _isSending = false;
  for (const Ref<TextInput>& input : {_title, _description, _parentTask}) {
    if (input) input->SetText("");
  }
  _screenshot->SetTexture(nullptr);
  const std::vector<std::string> components = {
      "Art", "Backend", "BI", "Game design", "Marketing", "Sound", "Support Social Media", "Engine"};
  FillDropdown(_componentDropdown, components, static_cast<int>(components.size()) - 1);
  FillDropdown(_priorityDropdown, {"Blocker", "High", "Medium", "Low", "Lowest"}, LowPriority);
  for (const Ref<SceneObject>& notice : {_sendingSwitch, _nameRequiredSwitch, _titleRequiredSwitch, _failedSwitch}) {
    ChangeActive(notice, false);
  }
}

Sequence BugReporterScreen::TakeScreenshot() {
  const std::shared_ptr<IFileStorage> storage = Services::Core()->FileStorage;
  if (!storage) {
    Services::Log()->Error("cannot generate screenshot, null or empty path");
    ShowPreview({});
    co_return;
  }
  if (storage->FileExists(BugReporter::SCREEN_FILE_NAME)) storage->RemoveFile(BugReporter::SCREEN_FILE_NAME);
  co_await NextFrame();

  std::optional<Picture> screenshot;
  const auto keep = [&screenshot](const Picture& picture) { screenshot = picture; };
  co_await (_resizeScreenshot ? TextureReader::CaptureScreenshot(keep, _maxScreenshotBorderSize)
                              : TextureReader::CaptureScreenshot(keep));
  if (screenshot && SaveFile(*storage, BugReporter::SCREEN_FILE_NAME, screenshot->EncodePng())) {
    Services::Log()->Info("screenshot created");
  } else {
    Services::Log()->Warning("screenshot not created created");
    screenshot.reset();
  }
  co_await NextFrame();
  ShowPreview(screenshot);
}

void BugReporterScreen::ShowPreview(const std::optional<Picture>& screenshot) {
  _screenshot->Host().SetActive(screenshot.has_value());
  if (screenshot) {
    const Vector2 size{static_cast<float>(screenshot->Width()), static_cast<float>(screenshot->Height())};
    const bool isPortrait = _dataProvider->GetScreenshotType() == ScreenshotType::Portrait;
    _screenshot->SetTexture(std::make_shared<Texture>(*screenshot));
    _screenshot->Host().Rect().SetSize(size * (PreviewSize / (isPortrait ? size.X : size.Y)));
  }
  ChangeActive(_content, true);
}

BugReport BugReporterScreen::MakeReport() const {
  const ServiceLocator& core = *Services::Core();
  BugReport report{.Logs = _logs, .Reporter = _name->Text(), .Title = _title->Text()};
  report.Description = Format("user name: {0}\nversion: {1}\ndevice: {2}\nos: {3}\n", report.Reporter, core.GameVersion,
                              core.DeviceInfo->Model(), core.DeviceInfo->PlatformName());
  for (const auto& [key, value] : _dataProvider->GetBugData()) {
    if (key == "token") {
      report.Token = value;
    } else {
      report.Description += key + ": " + value + "\n";
    }
  }
  report.Description += "description:\n" + _description->Text() + "\n";
  report.Priority = _priorityDropdown ? _priorityDropdown->Value() : 0;
  return report;
}

void BugReporterScreen::OnClickSend() {
  if (_isSending || !_bugReporter) return;
  const bool hasName = !_name->Text().empty();
  const bool hasTitle = !_title->Text().empty();
  ChangeActive(_nameRequiredSwitch, !hasName);
  ChangeActive(_titleRequiredSwitch, hasName && !hasTitle);
  ChangeActive(_failedSwitch, false);
  if (hasName) Preferences::SetText(NAME_KEY, _name->Text());
  if (!hasName || !hasTitle) {
    Services::Log()->Info(hasName ? "TITLE REQUIRED" : "NAME REQUIRED");
    return;
  }
  _isSending = true;
  ChangeActive(_sendingSwitch, true);
  _bugReporter->SendBugReport(MakeReport(), [self = Ref(this), form = _formNumber](bool success) {
    if (self && self->_formNumber == form) self->OnSent(success);
  });
}

// After a failure the form stays as it is, so that the tester can send it again.
void BugReporterScreen::OnSent(bool success) {
  _isSending = false;
  ChangeActive(_sendingSwitch, false);
  ChangeActive(_failedSwitch, !success);
  if (success) OnClickCancel();
}

void BugReporterScreen::OnClickCancel() {
  _logs.clear();
  Reset();
  Host().SetActive(false);
}

}  // namespace Halvik::BugReporting
