using Kelvar.Engine;

namespace Kelvar;

/// <summary>A text that wants to be noticed.</summary>
public sealed partial class WarningComponentBlock : ObjectComponentBlock
{
    [Authored] private TextComponentBlock _text;

    public void Show(string text)
    {
        _text.Show(text);
        Show();
    }

    public override void ResetState() => _text.HideAndReset();
}
