#pragma once

#include "framework/core/IEventListener.h"
#include "game/shell/help/GuideImages.h"

namespace Zemlo {

class ClientStrings;

// The pictures of the help panel. They are downloaded anew in each run, because a picture may change with the texts.
class QmarkMessageImages : public GuideImages, public IEventListener<ClientStrings> {
 public:
  // Help texts have tags such as Q_BATTLE.
  static bool IsQmarkTag(std::string_view tag) { return tag.find(_qmarkPrefix) != tag.npos; }

  void OnEvent(ClientStrings&) override;

 protected:
  void Awake() override;

  std::string_view DIR() const override { return "qmark_messages"; }
  std::vector<std::string> GetImages() const override { return {}; }

 private:
  static constexpr std::string_view _qmarkPrefix = "Q_";

  bool _cleared = false;
};

}  // namespace Zemlo
