#pragma once

#include <string>
#include <vector>

#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::Core::UI {

/// Decorates a screen with sprites and texts that are drawn by lot when it starts.
class RandomSpriteAndText : public Component {
public:
    struct SpritePath {
        std::string Path;
        static void Describe(Type<SpritePath>& type);
    };
    struct RandomImage {
        Ref<CanvasImage> TaegetImage;
        std::vector<SpritePath> SpriteResource;
        static void Describe(Type<RandomImage>& type);
    };
    struct RandomText {
        Ref<Text> TargetText, TargetRichText;
        std::vector<std::string> TextKey;
        static void Describe(Type<RandomText>& type);
    };

    static void Describe(Type<RandomSpriteAndText>& type);

private:
    void OnStart() override;
    /// The length of the shortest list.
    size_t MinCount() const;
    void Show(CanvasImage& image, const std::string& path) const;

    bool _syncIndex = false;  // one lot for all of them
    bool _loadAsync = false;
    std::vector<RandomImage> _randomImage;
    std::vector<RandomText> _randomText;
};

}  // namespace Tavro::Gameplay::Core::UI
