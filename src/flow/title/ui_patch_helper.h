#pragma once

#include <string>
#include <vector>

#include "engine/core/type_registry.h"

namespace Tavro::Engine {
class Button;
class CanvasImage;
class LocalisedText;
struct Sprite;
class Text;
}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Halvane {

/// A page to read while a patch is downloaded: a picture and two terms.
struct UIPatchData {
    Engine::Asset<Engine::Sprite> Pic;
    std::string TitleKey, ContentKey;

    static void Describe(Engine::Type<UIPatchData>& type);
};

/// Turns such pages, in a ring.
class UIPatchHelper : public Engine::Component {
public:
    void OnPreBtnClick();
    void OnNextBtnClick();

    static void Describe(Engine::Type<UIPatchHelper>& type);

private:
    void OnStart() override;
    int PageCount() const { return static_cast<int>(_datas.size()); }
    void PrePage() { _currentPage = _currentPage >= 2 ? _currentPage - 1 : PageCount(); }
    void NextPage() { _currentPage = _currentPage < PageCount() ? _currentPage + 1 : 1; }
    void ChangePage(int page);

    Engine::Ref<Engine::CanvasImage> _pic;
    Engine::Ref<Engine::Text> _currentPageText, _maxPageText;
    Engine::Ref<Engine::LocalisedText> _title, _content;
    Engine::Ref<Engine::Button> _preBtn, _nextBtn, _fullScreenBtn;
    std::vector<UIPatchData> _datas;
    int _currentPage = 1;  // counted from 1
};

}  // namespace Tavro::Gameplay::Halvane
