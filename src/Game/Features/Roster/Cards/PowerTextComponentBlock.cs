namespace Kelvar;

/// <summary>The text in a card's plate. A bare number is a power, and gets its sign.</summary>
public sealed class PowerTextComponentBlock : TextComponentBlock
{
    private const string Sign = "<sprite=27>";

    public override void SetText(string? text) => base.SetText(IsNumber(text) ? Sign + text : text);

    private static bool IsNumber(string? text) => !string.IsNullOrEmpty(text) && text.All(static sign => char.IsAsciiDigit(sign) || sign is '.' or ',');
}
