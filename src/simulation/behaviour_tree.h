#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "foundation/enum_names.h"
#include "foundation/slot_map.h"

namespace Tavro::Foundation {
struct XmlElement;
}

namespace Tavro::Gameplay::Halvane {

TAVRO_ENUM(BehaviorReturnCode, int32_t, Failure = 0, Success = 1, Running = 2)

/// A node of a behaviour tree. It keeps no memory between runs: every run starts again at the first child.
class BehaviorComponent {
public:
    virtual ~BehaviorComponent() = default;

    /// Runs the node. An error on the way is logged and counts as failure.
    BehaviorReturnCode Behave();

    /// The result of the last run.
    BehaviorReturnCode returnCode = BehaviorReturnCode::Failure;

private:
    virtual BehaviorReturnCode Run() = 0;
};

using BehaviorNode = std::unique_ptr<BehaviorComponent>;
using BehaviorNodes = std::vector<BehaviorNode>;

/// Does something.
class BehaviorAction final : public BehaviorComponent {
public:
    using Action = std::function<BehaviorReturnCode()>;
    explicit BehaviorAction(Action action) : _action(std::move(action)) {}

private:
    BehaviorReturnCode Run() override;
    Action _action;
};

/// Asks something.
class Conditional final : public BehaviorComponent {
public:
    using Test = std::function<bool()>;
    explicit Conditional(Test test) : _test(std::move(test)) {}

private:
    BehaviorReturnCode Run() override;
    Test _test;
};

/// Runs its children until one doesn't fail.
class Selector final : public BehaviorComponent {
public:
    explicit Selector(BehaviorNodes children) : _children(std::move(children)) {}

private:
    BehaviorReturnCode Run() override;
    BehaviorNodes _children;
};

/// Runs its children until one fails.
class Sequence final : public BehaviorComponent {
public:
    explicit Sequence(BehaviorNodes children) : _children(std::move(children)) {}

private:
    BehaviorReturnCode Run() override;
    BehaviorNodes _children;
};

/// Turns success into failure and failure into success.
class Inverter final : public BehaviorComponent {
public:
    explicit Inverter(BehaviorNode child) : _child(std::move(child)) {}

private:
    BehaviorReturnCode Run() override;
    BehaviorNode _child;
};

/// What a tree is bound to: what its leaves can do and ask, by the names that the patterns use.
struct IHVAiBehaviorTree {
    Foundation::SlotMap<std::string, BehaviorAction::Action> ActionMap;
    Foundation::SlotMap<std::string, Conditional::Test> ConditionMap;
};

/// The patterns of all behaviour trees, by AI name.
class HVAiDataMgr {
public:
    /// Gets an AI name and what to call with its pattern, at once or later.
    using OnPattern = std::function<void(Foundation::XmlElement)>;
    using Loader = std::function<void(const std::string& aiName, OnPattern onPattern)>;

    static void RegLoader(Loader loader);
    /// Has the patterns loaded that the catalogue's units name and that are not there yet.
    static void LoadAllAi();
    static void LoadAi(const std::string& aiName);

    /// Null for an unknown name. A pattern stays until Clear.
    static const Foundation::XmlElement* GetPatterm(const std::string& aiName);

    /// Builds the tree that a pattern describes. Its leaves call the target's actions and conditions; one that the
    /// target lacks fails, and what makes no sense logs an error whenever it runs.
    static BehaviorNode GenBehaviorTree(const Foundation::XmlElement& pattern, const IHVAiBehaviorTree& target);

    /// Forgets patterns and loader.
    static void Clear();
};

}  // namespace Tavro::Gameplay::Halvane
