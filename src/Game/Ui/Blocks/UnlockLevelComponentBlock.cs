/*
 * Shows a level both as a bare number and within a text made from a key, filling the two before
 * the block itself appears.
 */
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The level at which something opens.</summary>
public sealed partial class UnlockLevelComponentBlock : ComponentBlockBase
{
    [Authored] private TextComponentBlock _levelText;
    [Authored] private TextComponentBlock _text;

    public void Show(int level)
    {
        _levelText.Show((object)level);
        _text.Show(OpeningLevel.Tell("global_unlock_at_level_var", level));
        Show();
    }

    public override void ResetState() => HideAndReset(_levelText, _text);
}
