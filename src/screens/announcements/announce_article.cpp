/*
 * Shows one announcement as an entry that unfolds, with an unread mark and a banner fetched over
 * HTTP. SetData fills the entry and can be called again for another article, so it first ends the
 * download still under way. DownloadBanner then shows the picture or hides the banner. Opening the
 * entry clears the mark and reports the article's serial through OnRead.
 */
#include "screens/announcements/announce_article.h"

#include <utility>

#include "engine/canvas/canvas_image.h"
#include "engine/canvas/localised_text.h"
#include "engine/canvas/rectangle.h"
#include "engine/canvas/text.h"
#include "engine/core/game.h"
#include "engine/device/http.h"
#include "foundation/digest.h"
#include "framework/debug_logger.h"
#include "framework/script_localization.h"
#include "ui/scrolling/scroll_element_moving_top.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

void UIAnnounceType::SetType(AnnounceType type) {
    _type = type;
    UpdateText();
}

void UIAnnounceType::UpdateText() { _text->SetTerm("HV2/Billboard/" + Foundation::EnumName(_type)); }

void UIAnnounceType::Describe(Engine::Type<UIAnnounceType>& type) {
    type.Required(TAVRO_MEMBERS(UIAnnounceType, _text));
    type.Fields(TAVRO_MEMBERS(UIAnnounceType, _type));
    type.Operation("UpdateText", &UIAnnounceType::UpdateText);
}

void UIAnnounceArticle::OnCreate() { _toggle->OnValueChanged.Add(this, &UIAnnounceArticle::OnToggle); }

void UIAnnounceArticle::SetData(const ArticleData& article, bool haveRead) {
    // Must run before _data is replaced, since it compares with the article shown so far.
    // Switching off doesn't mark anything as read, because OnToggle ignores it.
    if (article.Serial != _data.Serial) _toggle->SetIsOn(false);  // or it would stand open, and unread
    _data = article;
    if (_toggleImage) _toggleImage->SetSprite(article.OnTop ? _onTopSprite : _normalSprite);
    UISafeSet::SetActive(_onTopMark, article.OnTop);
    UISafeSet::SetText(_subTitle, article.Language == "test" ? article.Title + " (test)" : article.Title);
    UISafeSet::SetText(_context, article.Context);
    if (_type) _type->SetType(article.Type);
    _redDot->SetActive(!haveRead);
    UISafeSet::SetText(_releaseTime, Framework::ScriptLocalization::Get("發布時間：") +
                                         article.ReleaseTime.ToString("yyyy/M/dd HH:mm"));

    // Without this, the earlier article's routine could finish later and put its picture on this
    // one.
    StopDownload();
    UISafeSet::SetActive(_banner, !article.BannerUrl.empty());
    if (!_banner || article.BannerUrl.empty()) return;
    _banner->SetEnabled(false);  // it keeps its room, but shows no earlier article's picture
    // 4 << 20 is 4,194,304 bytes, or 4 MiB.
    constexpr size_t largestBanner = 4 << 20;
    _download = Engine::Game::Current().System<Engine::Http>().Send(
        {.Address = article.BannerUrl, .LargestAnswer = largestBanner});
    _downloading = StartRoutine(DownloadBanner(_download));
}

void UIAnnounceArticle::StopDownload() {
    // _download also tells whether a download is running; DownloadBanner clears it once the answer
    // is there.
    if (!_download) return;
    StopRoutine(std::exchange(_downloading, {}));
    std::exchange(_download, nullptr)->Cancel();
}

// The exchange is taken by value so that the routine owns a share of it. The reference to its
// answer thus stays valid after _download is cleared.
Engine::Routine UIAnnounceArticle::DownloadBanner(std::shared_ptr<Engine::HttpExchange> download) {
    co_await download;
    _download = nullptr;
    const Engine::HttpAnswer& answer = download->Answer();
    // Stays empty on a transport failure, on any status but 200 and on data that can't be read as
    // PNG; all three hide the banner.
    std::optional<Engine::Image> picture;
    if (answer.Failure == Engine::HttpFailure::None && answer.Code == 200)
        picture = Engine::Image::ReadPng(Foundation::AsBytes(answer.Body));
    UISafeSet::SetActive(_banner, picture.has_value());
    if (!picture) {
        Framework::DebugLogger::LogWarning("[UIAnnounceArticle] Article {0} has no banner: status {1} {2}",
                                           _data.Serial, answer.Code, answer.Error);
        co_return;
    }
    auto sprite =
        std::make_shared<Engine::Sprite>(Engine::Sprite::Of(std::move(*picture), "Sprite_" + Object().Name()));
    sprite->Pivot = {0, 0};
    _banner->SetSprite(std::move(sprite));
    _banner->SetEnabled(true);
}

void UIAnnounceArticle::OnToggle(bool isOn) {
    if (!isOn) return;
    if (_moveTopOnToggle) _moveTopOnToggle->SetTargetAndMove(_rectTrans.Get());
    // The red dot itself is the unread state, so OnRead isn't called again on reopening until
    // SetData shows the dot anew.
    if (!_redDot->IsActiveSelf()) return;
    _redDot->SetActive(false);
    OnRead(_data.Serial);
}

void UIAnnounceArticle::Describe(Engine::Type<UIAnnounceArticle>& type) {
    using Self = UIAnnounceArticle;
    // These two are used without a null check, whereas the code tests _toggleImage, _type and
    // _moveTopOnToggle first.
    type.Required(TAVRO_MEMBERS(Self, _toggle, _redDot));
    type.Fields(TAVRO_MEMBERS(Self, _toggleImage, _banner, _subTitle, _context, _releaseTime, _type, _onTopMark,
                              _onTopSprite, _normalSprite, _moveTopOnToggle, _rectTrans));
}

}  // namespace Tavro::Gameplay::Halvane
