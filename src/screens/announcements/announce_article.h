/*
 * Declares one entry of the announcement list, an article that its toggle opens and closes, and
 * the label that shows the article's kind. The owner of the list hands data in through SetData and
 * learns through OnRead that an unread article was opened. The article also keeps a banner
 * download, which is stopped when the article is disabled.
 */
#pragma once

#include <memory>

#include "engine/canvas/toggle.h"
#include "records/announce_records.h"
#include "ui/view/engine_names.h"

namespace Tavro::Engine {

class HttpExchange;

}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Halvane {

class ScrollElementMovingTop;

/// The label that tells an article's kind.
class UIAnnounceType : public Engine::Component {
public:
    AnnounceType Type() const { return _type; }
    void SetType(AnnounceType type);
    void UpdateText();

    static void Describe(Engine::Type<UIAnnounceType>& type);

private:
    Engine::Ref<Engine::LocalisedText> _text;
    AnnounceType _type = AnnounceType::System;
};

/// An article in the list, which its toggle opens and closes.
class UIAnnounceArticle : public Engine::Component {
public:
    /// With its serial, when an unread one is opened.
    Engine::Event<int32_t> OnRead;

    void SetData(const ArticleData& article, bool haveRead);

    static void Describe(Engine::Type<UIAnnounceArticle>& type);

private:
    void OnCreate() override;
    void OnDisable() override { StopDownload(); }
    void OnToggle(bool isOn);
    void StopDownload();
    // Takes the exchange by value, so the coroutine holds a share of its own and the exchange
    // lives on while it is suspended, even if _download is replaced meanwhile.
    Engine::Routine DownloadBanner(std::shared_ptr<Engine::HttpExchange> download);

    Engine::Ref<Engine::Toggle> _toggle;
    Engine::Ref<Engine::CanvasImage> _toggleImage, _banner;
    Engine::Ref<Engine::Text> _subTitle, _context, _releaseTime;
    Engine::Ref<UIAnnounceType> _type;
    Engine::Ref<Engine::SceneObject> _redDot, _onTopMark;
    Engine::Asset<Engine::Sprite> _onTopSprite, _normalSprite;
    Engine::Ref<ScrollElementMovingTop> _moveTopOnToggle;
    Engine::Ref<Engine::Rectangle> _rectTrans;
    ArticleData _data;
    std::shared_ptr<Engine::HttpExchange> _download;
    Engine::Routine _downloading;
};

}  // namespace Tavro::Gameplay::Halvane
