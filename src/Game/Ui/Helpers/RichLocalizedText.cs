namespace Kelvar;

/// <summary>A localized text whose tags always take effect, such as colours and icons, whatever its label was made for.</summary>
public sealed partial class RichLocalizedText : LocalizedText
{
    public override void UpdateText(string text)
    {
        Label?.Plain = false;
        base.UpdateText(text);
    }
}
