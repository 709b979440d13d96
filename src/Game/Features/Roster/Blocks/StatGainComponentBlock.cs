using Kelvar.Engine;

namespace Kelvar;

/// <summary>One value of a dragon, and by how much it has just grown.</summary>
public sealed partial class StatGainComponentBlock : ComponentBlockBase
{
    [Authored] private TextComponentBlock _value;
    [Authored] private TextComponentBlock _added;

    /// <param name="added">None says nothing about a gain.</param>
    public void Show(int value, int? added)
    {
        _value.Show((object)value);
        _added.Show(added == null ? "" : Numbers.Write($"(+{added})"));
        Show();
    }

    public override void ResetState() => HideAndReset(_value, _added);
}
