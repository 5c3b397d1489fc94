#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/scene_event.h"
#include "engine/render/sprite.h"

// A dialogue is a flowchart: it has blocks, a block runs its commands one after the other, and each command says when
// the block goes on. content/story/README.md shows how one is written.
namespace Tavro::Gameplay::Dialogue {

class Block;
class Flowchart;

/// With every occurrence of a symbol replaced.
std::string Replaced(std::string text, std::string_view symbol, std::string_view with);

/// One step of a block.
class Command : public Engine::Described {
public:
    virtual void OnStopExecuting() {}
    /// The block has reached it, and waits until it calls ContinueBlock.
    virtual void OnEnter() = 0;
    virtual void OnReset() {}

    // For an editor's list of commands.
    virtual std::string GetSummary() const { return {}; }
    virtual Engine::Colour GetButtonColor() const { return Engine::Colour(1); }

protected:
    /// Does nothing unless the block waits for this command.
    void ContinueBlock();
    /// ContinueBlock as a callback that ends with the command.
    Foundation::Handler<void()> Continuation();
    /// The one that runs it; its routines and tweens are the command's too.
    Flowchart& GetFlowchart() const { return *_flowchart; }

    static Engine::Colour FromBytes(int red, int green, int blue) {
        return Engine::Colour(red, green, blue, 255) / 255.0f;
    }

private:
    friend class Block;
    Flowchart* _flowchart = nullptr;  // its owner
    bool _isExecuting = false;
    Block* _block = nullptr;
};

}  // namespace Tavro::Gameplay::Dialogue

/// In files: {"HVSayCommand": {fields}}. A copied flowchart gets commands of its own.
template <>
struct Tavro::Engine::FieldTraits<std::shared_ptr<Tavro::Gameplay::Dialogue::Command>> {
    using Command = Gameplay::Dialogue::Command;
    static void Read(std::shared_ptr<Command>& command, const Foundation::Json& json, FieldReader& reader);
    static void Remap(std::shared_ptr<Command>& command, const CopyMap& copies);
};

namespace Tavro::Gameplay::Dialogue {

class Block {
public:
    std::string Name;
    /// It runs whenever its flowchart is activated.
    bool StartsWhenActivated = false;
    std::vector<std::shared_ptr<Command>> Commands;

    bool IsExecuting() const { return _flowchart != nullptr; }
    /// One that runs already goes on as it is.
    void Execute(Flowchart& flowchart);
    void Stop();

    static void Describe(Engine::Type<Block>& type);

private:
    friend class Command;
    void Advance();

    Flowchart* _flowchart = nullptr;  // while it runs
    size_t _next = 0;
    bool _isAdvancing = false;
};

TAVRO_ENUM(VariableKind, uint8_t, Text, Number, Colour, Sprite)

/// A named value of a flowchart: the member of its kind counts.
struct Variable {
    std::string Name;
    VariableKind Kind = VariableKind::Text;
    std::string Text;
    float Number = 0;
    Engine::Colour Colour{1};
    Engine::Asset<Engine::Sprite> Sprite;

    std::string ToText() const;
    static void Describe(Engine::Type<Variable>& type);
};

/// A colour, or the name of the variable that holds it.
struct ColourData {
    Engine::Colour Value{0, 0, 0, 1};
    std::string Variable;

    Engine::Colour In(const Flowchart& flowchart) const;
    std::string ToText() const;
    static void Describe(Engine::Type<ColourData>& type);
};

class Flowchart : public Engine::Component {
public:
    std::vector<Block> Blocks;
    std::vector<Variable> Variables;

    void ExecuteBlock(const std::string& name);
    void StopAllBlocks();
    /// Its commands forget that they have run.
    void Reset();
    bool IsExecuting() const;

    /// Null when it has none of that name and kind.
    const Variable* FindVariable(std::string_view name, VariableKind kind) const;
    /// Puts each variable's value in place of "{$name}"; unknown names stay.
    std::string SubstituteVariables(std::string text) const;

    static void Describe(Engine::Type<Flowchart>& type);

private:
    void OnEnable() override { _isActivated = true; }
    void OnUpdate() override;
    void OnDisable() override { StopAllBlocks(); }

    bool _isActivated = false;  // its blocks wait for the update, when all around it is awake
};

/// Raises calls that the scene has wired.
class InvokeEvent : public Command {
public:
    Engine::SceneEvent<> Event;

    void OnEnter() override;
    static void Describe(Engine::Type<InvokeEvent>& type);
};

}  // namespace Tavro::Gameplay::Dialogue
