using Kelvar.Engine;

namespace Kelvar;

/// <summary>Takes the caret of an input field below itself, so that it is drawn and clipped with this object. The text then wraps.</summary>
public sealed partial class GetCaret : Component
{
    /// <summary>The input field's object.</summary>
    [Authored] private GameObject _parent;

    [Authored] private Label _text;

    protected override void OnStart()
    {
        _text.Wrap = true;
        _parent.GetComponentInChildren<Caret>(includeInactive: true)?.Transform.SetParent(Transform, keepWorldPlace: true);
    }
}
