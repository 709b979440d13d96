using System.Diagnostics.CodeAnalysis;

namespace Kelvar.Engine;

/// <summary>What can be destroyed: an object on the stage or one of its components.</summary>
public abstract class EngineObject
{
    internal abstract bool Exists { get; }

    /// <summary>The object's copy, while a copy is being made.</summary>
    internal EngineObject? Twin { get; set; }
}

/// <summary>The one test for "is it still there?", which also holds for a reference that was never set.</summary>
public static class EngineObjectExtensions
{
    extension([NotNullWhen(true)] EngineObject? it)
    {
        /// <summary>False for none, and for what was destroyed: from the very call that destroyed it or something above it.</summary>
        public bool IsAlive => it is { Exists: true };
    }
}
