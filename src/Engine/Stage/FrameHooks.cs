using System.Collections.Concurrent;

namespace Kelvar.Engine;

[Flags]
internal enum FrameHooks
{
    None = 0,
    Frame = 1,
    Animate = 2,
    LateFrame = 4,
    LaidOut = 8,
}

/// <summary>Which of the per-frame hooks a class overrides, so that the others cost nothing.</summary>
internal static class FrameHookTable
{
    private static readonly ConcurrentDictionary<Type, FrameHooks> Known = new();

    public static FrameHooks Of(Component component)
    {
        if (!Known.TryGetValue(component.GetType(), out var hooks))
        {
            hooks = Component.Hook.Overridden(component);
            Known[component.GetType()] = hooks;
        }

        return hooks;
    }
}
