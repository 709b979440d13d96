using Kelvar.Engine;

namespace Kelvar;

/// <summary>A text that has a place in each of two layouts, of which its owner shows one.</summary>
public sealed partial class TwinTextComponentBlock : TextComponentBlock
{
    [Authored] private GameObject _twin;
    [Authored] private Label _twinText;

    public override void SetText(string? text)
    {
        base.SetText(text);
        _twinText.Text = text ?? "";
    }

    public override void Show() => GameObject.Active = _twin.Active = true;

    public override void Hide() => GameObject.Active = _twin.Active = false;
}
