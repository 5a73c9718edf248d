/*
 * Fills two views of the home screen: a season's background picture and a message pinned in the
 * guild chat. The picture is looked up again whenever its component is enabled. The message view
 * is refreshed by its chat and tutorial events, and one Refresh reads the live data, fills the
 * label and the avatar, and then decides whether the view is on. A tap handler leads from the
 * message to the full chat panel.
 */
#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/TextSetter.h"
#include "game/config/StaticData.h"
#include "game/config/season/StaticSeasons.h"
#include "game/flow/EventData.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/seasons/SeasonPictures.h"
#include "game/model/chat/Chat.h"
#include "game/model/chat/ChatConfig.h"
#include "game/model/league/Season.h"
#include "game/model/session/Tutorial.h"
#include "game/shell/contracts/configs/GuildChatPanelConfig.h"
#include "game/shell/contracts/services/IMessageFormatter.h"
#include "game/shell/identity/UserAvatar.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/settings/StaticGameSettingsExtensions.h"
#include "game/shell/widgets/BackgroundLoader.h"

namespace Zemlo {

// Shows the season's picture of the home screen.
class HomePanelBackgroundLoader : public Component {
  friend struct HomePanelBackgroundLoaderType;

  void OnEnable() override {
    const std::uint64_t picture = SeasonPicture(&StaticSeasonBackground::HomeBg);
    // The id 0 means that there is no picture: the loader is not called, so what it showed before
    // stays.
    if (picture != 0) _loader->Load({.FileId = picture});
  }

  Ref<BackgroundLoader> _loader;
};

TYPE(HomePanelBackgroundLoader, Component) {
  Field("_loader", &HomePanelBackgroundLoader::_loader);
}

// The message that the guild's leaders have pinned in its chat.
class PinnedMessageHomePreview
    : public RefreshedOn<Component, ChatPinnedMessage, TranslatedChat, TutorialStoppedEventData> {
  friend struct PinnedMessageHomePreviewType;

  void Refresh() override {
    const Root& root = Live();
    const auto pinned = root.ChatPinnedMessage ? root.ChatPinnedMessage->Get() : nullptr;
    // The content is filled before the switch is set, so the view does not turn on with the text
    // of an earlier message. Without a pinned message the old content stays, but the switch goes
    // off.
    if (pinned) Show(root, *pinned);
    auto* settings = StaticGameSettingsExtensions::Find();
    // Missing settings count as off.
    const bool isOn = settings != nullptr && settings->ShowPinnedMessageOnHome.Value();
    SetStateSafe(_switch, pinned && isOn && !IsAnyTutorialActive());
  }

  void OpenChat() {
    PanelsManager::Show(PanelType::GuildChat, std::make_shared<GuildChatPanelConfig>(std::make_shared<MyChatConfig>()));
  }

  void Show(const Root& root, const ChatEntry& message) {
    const auto translated = root.TranslatedChat ? root.TranslatedChat->GetTranslated(&message) : nullptr;
    // A translation wins over the original text. As TranslatedChat is among the refreshing events,
    // one that arrives later replaces the text already shown.
    const std::string text = translated ? translated->Message.Value() : message.Message.Value();
    auto* formatter = FindService<IMessageFormatter>();
    const std::int64_t myGuild = MyGuildId();
    const std::string formatted = formatter == nullptr ? "" : formatter->FormatMessage(text, myGuild);
    // An empty result of the formatter falls back to the text passed through PlayerText.
    _label->SetText(formatted.empty() ? PlayerText(text) : formatted);
    _userAvatar->Setup(UserAvatarConfig(message.SenderId.Value(), /*showLevel=*/false, /*showOnline=*/false,
                                        /*showCountryFlag=*/true, /*checkDivisionLevelCap=*/false));
  }

  Ref<MultiSwitch> _switch;
  Ref<UserAvatar> _userAvatar;
  Ref<Label> _label;
};

TYPE(PinnedMessageHomePreview, Component) {
  Field("_switch", &PinnedMessageHomePreview::_switch);
  Field("_userAvatar", &PinnedMessageHomePreview::_userAvatar);
  Field("_label", &PinnedMessageHomePreview::_label);
  Handler("OpenChat", &PinnedMessageHomePreview::OpenChat);
}

}  // namespace Zemlo
