/*
 * Runs behaviour trees and builds them from XML patterns. A parent calls Behave on its children;
 * Behave wraps the node's own Run, so an exception costs only the node in which it arose and its
 * parent goes on with Failure. Patterns live in one static store: a loader has to be registered
 * before loading, and a pattern has to arrive before a tree can be built from it. GenBehaviorTree
 * then binds the leaves to the target's functions by name.
 */
#include "simulation/behaviour_tree.h"

#include <algorithm>
#include <stdexcept>

#include "foundation/error_text.h"
#include "foundation/format.h"
#include "foundation/log.h"
#include "foundation/xml.h"
#include "simulation/catalogue/catalogue.h"

namespace Tavro::Gameplay::Halvane {

using Foundation::ShareLogger;
using Foundation::XmlElement;
using enum BehaviorReturnCode;

BehaviorReturnCode BehaviorComponent::Behave() {
    try {
        returnCode = Run();
    } catch (...) {
        ShareLogger::Instance().Error(Foundation::ErrorText());
        returnCode = Failure;
    }
    return returnCode;
}

BehaviorReturnCode BehaviorAction::Run() {
    // A value outside the enum, say 7, becomes Failure here, so that parents need to handle just
    // the three known codes.
    const BehaviorReturnCode result = _action();
    return result == Success || result == Running ? result : Failure;
}

BehaviorReturnCode Conditional::Run() { return _test() ? Success : Failure; }

BehaviorReturnCode Selector::Run() {
    for (const auto& child : _children) {
        const BehaviorReturnCode result = child->Behave();
        // Running ends the loop as well: with Failure, Running, Success the third child isn't run
        // and the selector returns Running.
        if (result != Failure) return result;
    }
    return Failure;
}

BehaviorReturnCode Sequence::Run() {
    bool anyRunning = false;
    for (const auto& child : _children) {
        const BehaviorReturnCode result = child->Behave();
        if (result == Failure) return Failure;
        // A running child doesn't hold up those after it. Running, Success gives Running; Running,
        // Failure gives Failure, although the first child has already acted.
        anyRunning |= result == Running;
    }
    return anyRunning ? Running : Success;
}

BehaviorReturnCode Inverter::Run() {
    const BehaviorReturnCode result = _child->Behave();
    // Running has no opposite, so it passes unchanged.
    if (result == Running) return Running;
    return result == Failure ? Success : Failure;
}

namespace {

struct AiData {
    HVAiDataMgr::Loader Load;
    Foundation::SlotMap<std::string, std::unique_ptr<const XmlElement>> Patterns;
};

AiData& Data() {
    static AiData data;
    return data;
}

/// A part of a tree that makes no sense says so whenever it runs.
BehaviorNode InvalidNode(std::string message) {
    return std::make_unique<BehaviorAction>([message = std::move(message)] {
        ShareLogger::Instance().Error(message);
        return Failure;
    });
}

}  // namespace

void HVAiDataMgr::RegLoader(Loader loader) { Data().Load = std::move(loader); }

void HVAiDataMgr::LoadAllAi() {
    // Units may share an AI name. The set asks for each name once, which matters because a second
    // delivery of the same pattern throws in LoadAi.
    Foundation::SlotSet<std::string> names;
    for (const auto& [id, levels] : HVUnitDataMgr::GetUnitEnumerator()) {
        for (const auto& [level, unit] : levels)
            names.insert(unit->AiName);
    }
    for (const auto& name : names) {
        if (!GetPatterm(name)) LoadAi(name);
    }
}

void HVAiDataMgr::LoadAi(const std::string& aiName) {
    ShareLogger::Instance().Debug("[HVAiDataMgr.LoadAi] aiName = {0}", aiName);
    if (!Data().Load) throw std::logic_error("No loader of behaviour patterns is registered.");
    // The name is captured by value because the loader may call back after LoadAi has returned.
    // The pattern goes on the heap, so pointers from GetPatterm stay good while the map grows.
    Data().Load(aiName, [aiName](XmlElement pattern) {
        if (!Data().Patterns.emplace(aiName, std::make_unique<const XmlElement>(std::move(pattern))).second) {
            throw std::logic_error("The behaviour pattern " + aiName + " was loaded twice.");
        }
    });
}

const XmlElement* HVAiDataMgr::GetPatterm(const std::string& aiName) {
    const auto* pattern = Data().Patterns.Find(aiName);
    return pattern ? pattern->get() : nullptr;
}

BehaviorNode HVAiDataMgr::GenBehaviorTree(const XmlElement& pattern, const IHVAiBehaviorTree& target) {
    const std::string* typeAttribute = pattern.Attribute("Type");
    const std::string type = typeAttribute ? *typeAttribute : "";
    if (type == "Action") {
        const auto* action = target.ActionMap.Find(pattern.Name);
        // The function is copied into the leaf, so later changes to ActionMap don't reach a tree
        // already built.
        return std::make_unique<BehaviorAction>(action ? *action : [] { return Failure; });
    }
    if (type == "Condition") {
        const auto* test = target.ConditionMap.Find(pattern.Name);
        return std::make_unique<Conditional>(test ? *test : [] { return false; });
    }

    BehaviorNodes children;
    for (const auto& child : pattern.Children)
        children.push_back(GenBehaviorTree(child, target));

    if (type == "Sequence") return std::make_unique<Sequence>(std::move(children));
    if (type == "Selection") return std::make_unique<Selector>(std::move(children));
    if (type == "Decorator") {
        if (children.size() != 1) {
            return InvalidNode("[HVAiDataMgr._genBehaviorTree] Decorator has more than one child node");
        }
        if (pattern.Name == "Inverse") return std::make_unique<Inverter>(std::move(children.front()));
        return InvalidNode(
            Foundation::Format("[HVAiDataMgr._genBehaviorTree] invalid Decorator nodeFunc = {0}", pattern.Name));
    }
    return InvalidNode(Foundation::Format("[HVAiDataMgr._genBehaviorTree] invalid nodeType = {0}", type));
}

// Pointers from GetPatterm dangle after this, but built trees keep no reference to their patterns.
// LoadAi throws until a loader is registered again.
void HVAiDataMgr::Clear() { Data() = {}; }

}  // namespace Tavro::Gameplay::Halvane
