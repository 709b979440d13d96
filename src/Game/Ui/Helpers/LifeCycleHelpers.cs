using Kelvar.Engine;

namespace Kelvar;

/// <summary>Tells listeners of the template that its object is gone.</summary>
public sealed partial class DestroyListener : Component
{
    [Authored]
    public WidgetEvent Destroyed { get; } = new();

    protected override void OnDestroyed() => Destroyed.Invoke();
}

/// <summary>Stays hidden once anything above it was hidden.</summary>
public sealed partial class DeactivateWhenDisabled : Component
{
    protected override void OnDisabled() => GameObject.Active = false;
}
