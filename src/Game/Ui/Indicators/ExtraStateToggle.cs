using Kelvar.Engine;

namespace Kelvar;

/// <summary>A toggle with a third state, in which a button takes the place of its mark.</summary>
public sealed partial class ExtraStateToggle : Component
{
    /// <summary>The decoration of the on state.</summary>
    [Authored] private GameObject _on;

    [Authored]
    public Toggle Toggle { get; set; }

    [Authored]
    public Button Extra { get; set; }

    public bool ExtraStateOn
    {
        get => Extra.GameObject.Active;
        set => (_on.Active, Extra.GameObject.Active) = (!value, value);
    }
}
