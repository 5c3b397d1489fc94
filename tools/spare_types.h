/*
 * Holds names of types in groups, each with the reason why its types are there, and a search
 * through them. WhySpare goes through the groups in order and hands back the reason of the first
 * one that has the name, or an empty view. The table is constant and all its texts are literals,
 * so the returned view stays valid for as long as the program runs.
 */
#pragma once

#include <string_view>
#include <vector>

namespace Tavro::Tools {

/// Components and state behaviours that scene files may use, but no file of content/ does and no code makes.
struct SpareTypes {
    // A fragment that can end a sentence, without capital or full stop. It must not be empty,
    // because an empty view is how WhySpare says that a name isn't listed.
    std::string_view Reason;
    // These vectors are filled while the program starts, not by the compiler, so the initializer
    // of a global in another source file can't count on them.
    std::vector<std::string_view> Names;
};

/// A test of all content keeps the list true.
inline const SpareTypes AllSpareTypes[] = {
    {"for animation machines that sound, shake, light up or strike by their states",
     {"DestroyAgent", "ShpereAttackEvent", "StateAudioEventLegacy", "StateAudioParameterEvent",
      "StateCameraShakePositionEvent", "StateCameraShakeRotationEvent", "StateCameraZoomEvent", "StateComboTrigger",
      "StateDialogueEvent", "StateEffectEvent", "StateEventSender", "StateEventTrigger", "StateFootstepEvent",
      "StateMaterialEvent", "StateObjectShakePositionEvent", "TargetAgent", "TargetEvent", "TargetWrapper",
      "TrackEvent"}},
    {"for animation machines that set parameters, or copy those of another",
     {"BooleanReceiver", "FloatReceiver", "InStateFloat", "InStateInteger", "IntegerReceiver", "ResetTriggerReceiver",
      "StateActionReceiver", "StateReceiver", "StateRecorder", "StateReplayer", "StateResetTriggerEvent", "StateSender",
      "StateSetBooleanEvent", "StateSetFloatEvent", "StateSetIntegerEvent", "StateSetTriggerEvent", "TriggerReceiver"}},
    {"for scenes in which one walks or looks around",
     {"AnyKeyTrigger", "CameraKeyboardController", "CameraMouseController", "CameraOcclusionTransparent",
      "CapsuleCollider", "NavKeyboardController", "NavMeshAgent", "NavMeshSurface", "NavMouseController",
      "SmoothFollower", "ThirdPersonCamera"}},
    {"for models that fade, move or are put together in other ways than the game's",
     {"ChangeTintColor", "FadeInOut", "HVMeshAlphaModifier", "MeshAlphaModifier", "MonsterDeploy", "MotionController",
      "MultiModelSetting", "ProjectorAlphaModifier", "ShakePositionController", "SingleSkinnedMeshAttacher",
      "SkinnedMeshesAlphaModifier", "SkinnedMeshesModifier", "SpeedProgressPlayer", "TransformCurvePlayer",
      "TransformEffectCreater"}},
    {"for deployments that start, load or sign in by other steps",
     {"AttributeDataEvent", "BackgroundSceneLoadAgent", "BundleCheckEvent", "BundleCheckHelper",
      "ConnectWebConfigEvent", "DownloadAgent", "FastLoginOrEnterGameLoaderHelper", "GameFlowFinishButton",
      "GameFlowFinishPreloadHelper", "GameFlowTrigger", "LoadMultiSceneOnReadyEvent", "SceneLoadAgent",
      "TemplateLoadAgent"}},
    {"for broadcasts, whose rooms have clients of their own",
     {"EnterBroadcastRoomHelper", "EnterTVRoomHelper", "ObserverRegister"}},
    {"for scenes that wire messages, sounds or widgets without code",
     {"AlwaysIncludeHelper", "AudioBusController", "AudioLurexListener", "DialogueEventEmitter", "EventReceiver",
      "MessageBroadcaster", "MessageListener", "ModelViewTargetUtility", "PointerTrigger", "ScreenMessageBroadcaster",
      "StarSign", "UIBackgroundCanvas", "UIIconCustomData", "UIPopup", "UISoundVolumeSlider", "UIUpdateAgent"}},
    {"for a deck editor that is opened from the story", {"ScenarioCardEditorScaler"}},
    {"a tool for authors and testers",
     {"AlphaTester", "AudioParameterTuner", "CombinedMeshTool", "EffectTester", "HVSayLocalizeExporter", "ImagePicker",
      "IntegrationTestPause", "ModelViewCanvasUtilityTester", "UITutorialDef", "WaterMarkLabel", "WaterMarkTexture"}},
};

/// Why that type is there, if it is one of them.
inline std::string_view WhySpare(std::string_view name) {
    // If a name stood in two groups, the earlier group's reason would win, so the order of groups
    // matters only for such duplicates.
    for (const auto& group : AllSpareTypes) {
        for (const std::string_view spare : group.Names) {
            // The whole name must match, with its case and without a namespace.
            if (spare == name) return group.Reason;
        }
    }
    // Not an error: callers tell an unlisted name by the empty view.
    return {};
}

}  // namespace Tavro::Tools
