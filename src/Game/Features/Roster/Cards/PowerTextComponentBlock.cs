namespace Kelvar;

/// <summary>The text in a card's plate. A bare number is a power, and gets its sign.</summary>
public sealed class PowerTextComponentBlock : TextComponentBlock
{
    private const string Sign = "<sprite=27>";

    public override void SetText(string? text) => base.SetText(int.TryParse(text, out _) ? Sign + text : text);
}
