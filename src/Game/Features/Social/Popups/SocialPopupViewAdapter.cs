using Kelvar.Engine;

namespace Kelvar;

/// <summary>A popup around one panel, which looks after its own state.</summary>
public abstract partial class SocialPopupViewAdapter<T> : SocialPopupViewBase where T : Component
{
    public T Panel => field ??= GetComponentInChildren<T>(includeInactive: true)
        ?? throw new InvalidOperationException($"The template of {GetType().Name} has no {typeof(T).Name}.");
}
