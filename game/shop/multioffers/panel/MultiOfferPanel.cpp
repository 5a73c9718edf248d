/*
 * Loads a group's header, layout and picture, opens once the layout and the picture have arrived,
 * and later closes the panel and layout together. OnSetup picks the group and starts the loading,
 * and OpenWithFiles waits for the results and moves the state from Start to Opened. Purchases come
 * back through the actions handed to the layout and may lead to the combining animation. Closing
 * runs on two tracks, the panel's own clip and the layout's report, which meet in
 * TryFinishClosing.
 */
#include "engine/animation/Animator.h"
#include "framework/assets/views/AssetImage.h"
#include "framework/assets/views/ResourceLoader.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/flow/EventData.h"
#include "game/flow/RefreshedOn.h"
#include "game/shell/help/Qmark.h"
#include "game/shell/panels/HomePopup.h"
#include "game/shop/multioffers/MultiOfferPanelConfig.h"
#include "game/shop/multioffers/MultiOffers.h"
#include "game/shop/multioffers/cards/MultiOfferLayoutBase.h"
#include "game/shop/multioffers/panel/MultiOfferHeader.h"

namespace Zemlo {

class MultiOfferLayoutLoader : public BundleLoader<MultiOfferGroup, MultiOfferLayoutBase> {
 protected:
  std::uint64_t GetFileId(const MultiOfferGroup& group) const override { return group.LayoutAssetId.Value(); }
  // Empty because OnLayoutLoaded does the setup: the layout needs actions that lead back into the
  // panel.
  void SetupBundle(const std::shared_ptr<MultiOfferGroup>&, MultiOfferLayoutBase&) override {}
};

// Sells a group of offers one after another. The header, the layout with the cards and the picture are the group's own
// files; the panel opens when the layout and the picture are there. Its clips call OnCloseAnimationEnded and
// OnCombineAnimationEnded.
class MultiOfferPanel : public ListeningTo<ConfiguredPanel<MultiOfferPanelConfig, HomePopup>, LatePurchaseEventData> {
 public:
  void OnEvent(LatePurchaseEventData&) override { RequestRefreshedData(); }
  void Close() override;
  void RequestRefreshedData() override;

 protected:
  void OnEnable() override {
    ListeningWhileEnabled::OnEnable();
    // OnDisable has put the state back to Start, so a panel that is enabled again plays its
    // opening anew, at once if its files are still held.
    WaitForFiles();
  }
  void OnDisable() override;
  void OnSetup(const Config& config, int tabIndex) override;

 private:
  friend struct MultiOfferPanelType;
  using State = MultiOfferAnimationState;

  void LoadGroup();
  void OnHeaderLoaded(MultiOfferHeader& header);
  void OnLayoutLoaded(MultiOfferLayoutBase& layout);
  void OnSplashLoaded(const std::shared_ptr<Sprite>& splash);
  void WaitForFiles();
  Sequence OpenWithFiles();
  void PlayAnimation(const std::string& trigger);

  bool IsGroupBought() const;
  // Needs a group, so callers must not get here before OnSetup has found one. A scroll group is
  // never combined, even when all of it is bought.
  bool CanCombine() const { return !_group->IsScrollOffer.Value() && IsGroupBought(); }
  void OnOfferBought();
  void OnCombine();
  void OnCombineAnimationEnded() { SwitchInputBlocker(false); }
  void SwitchInputBlocker(bool isBlocked) { _inputBlocker->SetState(isBlocked); }

  void OnCloseAnimationEnded();
  void OnLayoutClosed();
  void TryFinishClosing();
  Sequence CloseWithoutClips();

  Ref<Animator> _animator;
  Ref<MultiOfferLayoutLoader> _layoutLoader;
  Ref<MultiOfferHeaderLoader> _headerBundleLoader;
  Ref<AssetImageLoaderHalvik> _headerImage;
  Ref<MultiSwitch> _headerLoading;
  Ref<AssetImage> _splash;
  Ref<MultiSwitch> _loading;       // 1 until the panel has opened
  Ref<MultiSwitch> _inputBlocker;  // 1 while it is on

  std::shared_ptr<MultiOfferGroup> _group;
  // Built with the first group and used again for later ones, because it needs the serialized
  // fields to be filled.
  std::optional<ResourceLoader<MultiOfferGroup, MultiOfferHeader>> _headerLoader;
  Ref<MultiOfferLayoutBase> _layout;
  std::shared_ptr<Sprite> _splashSprite;
  // Kept apart from the sprite because null is a valid result: it means that the group goes
  // without a picture.
  bool _isSplashLoaded = false;
  // Set by the layout's report, which can arrive before or after the panel's own clip ends.
  bool _isLayoutClosed = false;
  State _state = State::Start;
  SequenceHandle _opening;
};

TYPE(MultiOfferHeader, Component) {
  Field("_timer", &MultiOfferHeader::_timer);
  Field("_qmark", &MultiOfferHeader::_qmark);
}
TYPE(MultiOfferHeaderLoader, ObjectLoader) {}
TYPE(MultiOfferLayoutLoader, ObjectLoader) {}

TYPE(MultiOfferPanel, HomePopup) {
  Field("_animator", &MultiOfferPanel::_animator);
  Field("_layoutLoader", &MultiOfferPanel::_layoutLoader);
  Field("_headerBundleLoader", &MultiOfferPanel::_headerBundleLoader);
  Field("_headerImage", &MultiOfferPanel::_headerImage);
  Field("_headerLoading", &MultiOfferPanel::_headerLoading).Optional();
  Field("_splash", &MultiOfferPanel::_splash);
  Field("_loading", &MultiOfferPanel::_loading);
  Field("_inputBlocker", &MultiOfferPanel::_inputBlocker);
  Handler("OnCloseAnimationEnded", &MultiOfferPanel::OnCloseAnimationEnded);
  Handler("OnCombineAnimationEnded", &MultiOfferPanel::OnCombineAnimationEnded);
}

void MultiOfferHeader::Setup(const MultiOfferGroup& group, std::function<void()> onTimerEnded) {
  // The timer gets the clock as a function, so it can ask for the current time itself, and counts
  // towards the end of the group.
  _timer->SetTimer(GameServices::GetCurrentTimestamp, MultiOffersDataProvider::Offers()->GetGroupEndTs(group.Id()),
                   std::move(onTimerEnded));
  _qmark->SetupTag(group.QmarkTag.Value());
  // A group without a help tag shows no help button.
  ChangeActive(&_qmark->Host(), !group.QmarkTag.Value().empty());
}

void MultiOfferPanel::OnSetup(const Config& config, int /*tabIndex*/) {
  const auto groups = MultiOffersDataProvider::Groups();
  const auto group = groups ? groups->Get(config.GroupId) : nullptr;
  // Loading again here would replay the opening under the player's eyes. A panel that was disabled
  // in between is back at Start and goes through the full setup.
  if (_state == State::Opened && group == _group) return;  // a popup above it has closed
  _group = group;
  _state = State::Start;
  _isLayoutClosed = false;
  _loading->SetState(1);
  SwitchInputBlocker(false);
  if (_group) LoadGroup();
  WaitForFiles();
}

void MultiOfferPanel::LoadGroup() {
  // The results of the previous group are dropped before the new requests start. Otherwise
  // OpenWithFiles would find them and open the new group with the old layout.
  _layout = nullptr;
  _splashSprite = nullptr;
  _isSplashLoaded = false;
  _layoutLoader->LoadBundleAsync(_group,
                                 WhileAlive(this, [this](MultiOfferLayoutBase& layout) { OnLayoutLoaded(layout); }));
  if (!_headerLoader) _headerLoader.emplace(_headerBundleLoader, _headerImage, this, _headerLoading);
  _headerLoader->LoadResourceAsync(_group->OfferHeaderAssetId.Value(),
                                   WhileAlive(this, [this](MultiOfferHeader& header) { OnHeaderLoaded(header); }),
                                   _group);
  if (const std::uint64_t splash = _group->SplashAssetId.Value()) {
    _splash->LoadAssetAsync(
        splash, WhileAlive(this, [this](const std::shared_ptr<Sprite>& sprite) { OnSplashLoaded(sprite); }));
  } else {
    _splash->Clear();
    // No request means no callback, so the missing picture is reported by hand. Without this the
    // wait in OpenWithFiles would not end.
    OnSplashLoaded(nullptr);
  }
}

void MultiOfferPanel::OnHeaderLoaded(MultiOfferHeader& header) {
  header.Setup(*_group, WhileAlive(this, [this] { Close(); }));
}

void MultiOfferPanel::OnLayoutLoaded(MultiOfferLayoutBase& layout) {
  _layout = &layout;
  layout.Setup({.GroupOffer = _group,
                .OnCombine = WhileAlive(this, [this] { OnCombine(); }),
                .OnBought = WhileAlive(this, [this](std::int32_t) { OnOfferBought(); }),
                .OnClosed = WhileAlive(this, [this] { OnLayoutClosed(); }),
                .SwitchInputBlocker = WhileAlive(this, [this](bool isBlocked) { SwitchInputBlocker(isBlocked); })});
  // The files arrive in either order. If the picture came first, it is passed on here; if not,
  // this passes null and OnSplashLoaded hands over the picture later.
  layout.SetupSplash(_splashSprite);
}

// Without a picture the group is sold all the same.
void MultiOfferPanel::OnSplashLoaded(const std::shared_ptr<Sprite>& splash) {
  _splashSprite = splash;
  _isSplashLoaded = true;
  if (_layout) _layout->SetupSplash(splash);
}

void MultiOfferPanel::WaitForFiles() {
  // Both OnSetup and OnEnable get here, often for the same opening. Stopping the earlier wait
  // leaves one sequence that can open the panel.
  StopSequence(_opening);
  _opening = StartSequence(OpenWithFiles());
}

// Animators ignore triggers until the panel is on screen.
Sequence MultiOfferPanel::OpenWithFiles() {
  co_await NextFrame();
  co_await Until([this] { return _layout && _isSplashLoaded; });
  // A wait that was started again while the panel is open or closing must not open it a second
  // time.
  if (_state != State::Start) co_return;
  _state = State::Opened;
  _loading->SetState(0);
  // For a group that is already bought this goes straight to the final look, and it also keeps
  // OnCombine from playing the combination again.
  _animator->SetBool("isSplash", IsGroupBought());
  co_await NextFrame();
  PlayAnimation("Open");
  // A frame has passed since the wait ended, so the layout is checked once more.
  if (_layout) _layout->PlayOpenAnimation("Open");
}

void MultiOfferPanel::PlayAnimation(const std::string& trigger) {
  _animator->ResetTrigger(trigger);
  _animator->SetTrigger(trigger);
}

bool MultiOfferPanel::IsGroupBought() const {
  return _group && MultiOffersDataProvider::Offers()->IsGroupBought(_group->Id());
}

void MultiOfferPanel::OnOfferBought() {
  // Purchases before the last one leave the input free. After the last one it stays blocked until
  // the end of the combining clip calls OnCombineAnimationEnded.
  if (CanCombine()) SwitchInputBlocker(true);
}

void MultiOfferPanel::OnCombine() {
  // The animator's flag doubles as the memory that the group has been combined, so repeated calls,
  // such as those from RequestRefreshedData, do nothing.
  if (!CanCombine() || _animator->GetBool("isSplash")) return;
  _animator->SetBool("isSplash", true);
  PlayAnimation("Combine");
  _layout->PlayCombineAnimation("Combine");
}

// The answer to a purchase may have been lost with the connection.
void MultiOfferPanel::RequestRefreshedData() {
  if (_state != State::Opened || !_layout) return;
  _layout->Refresh();
  // The late answer may have completed the group, in which case the combination is still to be
  // played. For an incomplete group the call returns at once.
  OnCombine();
}

void MultiOfferPanel::Close() {
  // Without an opened layout there is nothing to animate. A second call during the closing also
  // lands here and closes the panel without waiting for the clips.
  if (!_layout || _state != State::Opened) {
    HomePopup::Close();
    return;
  }
  // The state changes before the layout is told to close, because the layout may call OnClosed at
  // once. OnLayoutClosed then only sets its flag, and the panel still waits for its own clip.
  _state = State::Closing;
  SwitchInputBlocker(true);
  StartSequence(CloseWithoutClips());
  PlayAnimation("Close");
  _layout->PlayCloseAnimation("Close");
}

void MultiOfferPanel::OnCloseAnimationEnded() {
  _state = State::Closed;
  TryFinishClosing();
}

void MultiOfferPanel::OnLayoutClosed() {
  _isLayoutClosed = true;
  TryFinishClosing();
}

void MultiOfferPanel::TryFinishClosing() {
  // If the layout is gone, no report can come from it, and the panel's own clip is enough.
  if (_state == State::Closed && (_isLayoutClosed || !_layout)) HomePopup::Close();
}

// A downloaded layout whose clips do not report their end must not keep the player.
Sequence MultiOfferPanel::CloseWithoutClips() {
  co_await Seconds(3);
  HomePopup::Close();
}

void MultiOfferPanel::OnDisable() {
  _state = State::Start;
  // Closing and combining switch the blocker on; a panel disabled halfway must not keep it for the
  // next opening.
  SwitchInputBlocker(false);
  ListeningWhileEnabled::OnDisable();
}

}  // namespace Zemlo
