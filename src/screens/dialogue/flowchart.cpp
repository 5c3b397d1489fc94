/*
 * Runs a dialogue as blocks of commands that take turns. ExecuteBlock, or the first update after
 * enabling, starts a block; Advance then enters one command after another until one leaves its
 * _isExecuting set, and that command's ContinueBlock calls Advance again. Commands hold pointers
 * to their block and flowchart meanwhile, so Blocks and Commands must not change while a block
 * runs.
 */
#include "screens/dialogue/flowchart.h"

#include <algorithm>
#include <utility>

#include "engine/core/game.h"
#include "engine/core/type_registry.h"
#include "framework/debug_logger.h"

namespace Tavro::Engine {

using CommandTraits = FieldTraits<std::shared_ptr<Gameplay::Dialogue::Command>>;

// The one key names the type and its value holds the fields. The steps rely on Fail not returning:
// front() needs a member and *command an object.
void CommandTraits::Read(std::shared_ptr<Command>& command, const Foundation::Json& json, FieldReader& reader) {
    if (json.Members().size() != 1) reader.Fail("one command expected, as {\"Type\": {fields}}");
    const auto& [name, fields] = json.Members().front();
    const FieldReader::Within place(reader, name);
    const TypeRegistry& types = Game::Current().Types;
    command = types.Make<Command>(name);
    if (!command) reader.Fail("there is no such command");
    const TypeInfo& type = *types.Find(name);
    type.ReadFields(type.Cast(*command), fields, reader);
}

// A plain copy of the pointer leads to the original's command, so a new one of the same dynamic
// type takes its place. The old one stays alive through command until the last step.
void CommandTraits::Remap(std::shared_ptr<Command>& command, const CopyMap& copies) {
    const TypeRegistry& types = Game::Current().Types;
    const Command& original = *command;
    const TypeInfo& type = *types.Find(std::type_index(typeid(original)));
    std::shared_ptr<Command> copy = types.Make<Command>(type.FullName);
    type.CopyFields(original, *copy);
    type.RemapFields(*copy, copies);
    command = std::move(copy);
}

}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Dialogue {

std::string Replaced(std::string text, std::string_view symbol, std::string_view with) {
    // The search goes on behind the inserted text, so a replacement that contains the symbol isn't
    // replaced again: X by XX in aXb finds X at 1, goes on at 3 and ends with aXXb. An empty
    // symbol would match everywhere.
    for (size_t at = 0; !symbol.empty() && (at = text.find(symbol, at)) != std::string::npos; at += with.size())
        text.replace(at, symbol.size(), with);
    return text;
}

void Command::ContinueBlock() {
    // The flag is cleared first, since Advance doesn't go past a command that still executes; a
    // second call finds it false and does nothing.
    if (std::exchange(_isExecuting, false)) _block->Advance();
}

Foundation::Handler<void()> Command::Continuation() { return {this, &Command::ContinueBlock}; }

// --- Blocks ---

void Block::Execute(Flowchart& flowchart) {
    if (IsExecuting()) return;
    _flowchart = &flowchart;
    _next = 0;
    Advance();
}

// Commands that go on at once come back into this loop, so a long block needs no deep stack.
void Block::Advance() {
    if (std::exchange(_isAdvancing, true)) return;
    // The command before _next is the one waited for. At 0 none has been entered, which also lets
    // a command stop and restart its own block: the inner Advance returns at once and this loop
    // begins anew.
    while (IsExecuting() && (_next == 0 || !Commands[_next - 1]->_isExecuting)) {
        if (_next == Commands.size()) {
            _flowchart = nullptr;
            break;
        }
        Command& command = *Commands[_next++];
        command._flowchart = _flowchart;
        command._block = this;
        // Set before OnEnter, because a command may call ContinueBlock from there, and that does
        // nothing while the flag is false.
        command._isExecuting = true;
        bool hasEntered = false;
        Engine::Guard([&] {
            command.OnEnter();
            hasEntered = true;
        });
        if (!hasEntered) command._isExecuting = false;  // a broken command must not hold the player in the story
    }
    _isAdvancing = false;
}

void Block::Stop() {
    // With _next at 0 no command has been entered, and _next - 1 would wrap around.
    if (!std::exchange(_flowchart, nullptr) || _next == 0) return;
    Command& command = *Commands[_next - 1];
    if (std::exchange(command._isExecuting, false)) command.OnStopExecuting();
}

void Block::Describe(Engine::Type<Block>& type) {
    type.Fields(TAVRO_MEMBERS(Block, Name, StartsWhenActivated, Commands));
}

// --- Variables ---

namespace {

std::string ColourText(const Engine::Colour& colour) {
    return Foundation::Format("RGBA({0:0.000}, {1:0.000}, {2:0.000}, {3:0.000})", colour.r, colour.g, colour.b,
                              colour.a);
}

}  // namespace

std::string Variable::ToText() const {
    switch (Kind) {
        case VariableKind::Text: return Text;
        case VariableKind::Number: return Foundation::Format("{0}", Number);
        case VariableKind::Colour: return ColourText(Colour);
        case VariableKind::Sprite: return Name;
    }
    return {};
}

void Variable::Describe(Engine::Type<Variable>& type) {
    type.Required(TAVRO_MEMBERS(Variable, Name));
    type.Fields(TAVRO_MEMBERS(Variable, Kind, Text, Number, Colour, Sprite));
}

Engine::Colour ColourData::In(const Flowchart& flowchart) const {
    const auto* variable = flowchart.FindVariable(Variable, VariableKind::Colour);
    return variable ? variable->Colour : Value;
}

std::string ColourData::ToText() const { return Variable.empty() ? ColourText(Value) : Variable; }

void ColourData::Describe(Engine::Type<ColourData>& type) { type.Fields(TAVRO_MEMBERS(ColourData, Value, Variable)); }

// --- The flowchart ---

void Flowchart::OnUpdate() {
    if (!std::exchange(_isActivated, false)) return;
    for (Block& block : Blocks) {
        // Asked again for each block, since an earlier one may have disabled the flowchart and so
        // stopped all blocks.
        if (block.StartsWhenActivated && IsActiveAndEnabled()) block.Execute(*this);
    }
}

void Flowchart::ExecuteBlock(const std::string& name) {
    const auto block = std::ranges::find(Blocks, name, &Block::Name);
    if (block != Blocks.end()) return block->Execute(*this);
    Framework::DebugLogger::LogError("[Flowchart.ExecuteBlock] {0} has no block {1}.", Object().Name(), name);
}

void Flowchart::StopAllBlocks() {
    for (Block& block : Blocks)
        block.Stop();
}

void Flowchart::Reset() {
    for (const Block& block : Blocks) {
        for (const auto& command : block.Commands)
            command->OnReset();
    }
}

bool Flowchart::IsExecuting() const { return std::ranges::any_of(Blocks, &Block::IsExecuting); }

const Variable* Flowchart::FindVariable(std::string_view name, VariableKind kind) const {
    // The first variable of that name decides: a Text x before a Colour x gives null when a Colour
    // is asked for.
    const auto found = std::ranges::find(Variables, name, &Variable::Name);
    return found != Variables.end() && found->Kind == kind ? &*found : nullptr;
}

std::string Flowchart::SubstituteVariables(std::string text) const {
    // One pass in list order: with A holding {$B} and B after A, {$A} ends as B's value; with B
    // before A it stays {$B}.
    for (const Variable& variable : Variables)
        text = Replaced(text, "{$" + variable.Name + "}", variable.ToText());
    return text;
}

void Flowchart::Describe(Engine::Type<Flowchart>& type) {
    type.Fields(TAVRO_MEMBERS(Flowchart, Blocks, Variables));
    type.Operation("ExecuteBlock", &Flowchart::ExecuteBlock).Operation("StopAllBlocks", &Flowchart::StopAllBlocks);
    type.Operation("Reset", &Flowchart::Reset);
}

void InvokeEvent::OnEnter() {
    Event();
    ContinueBlock();
}

void InvokeEvent::Describe(Engine::Type<InvokeEvent>& type) { type.Fields(TAVRO_MEMBERS(InvokeEvent, Event)); }

}  // namespace Tavro::Gameplay::Dialogue
