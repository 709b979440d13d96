using Kelvar.Engine;

namespace Kelvar;

/// <summary>Remembers something without keeping it in memory, and knows whether the stage still has it.</summary>
public sealed class EngineWeakReference(object? target, bool trackResurrection = false) : WeakReference(target, trackResurrection)
{
    public bool IsEngineAlive => Target is EngineObject node && node.IsAlive;

    /// <summary>What is remembered, of whatever class; none when it was freed or destroyed.</summary>
    public object? AliveTarget => Target is EngineObject { IsAlive: false } ? null : Target;
}
