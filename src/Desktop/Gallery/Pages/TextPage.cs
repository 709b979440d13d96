/*
 * Draws two cards of sample lines, one line for each text style and one for each group of tags, so
 * that the text renderer can be checked by eye. A running y moves down 92 for each line and is set
 * anew for the second card.
 */
namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>Every tag and style of text.</summary>
internal sealed class TextPage : GalleryPage
{
    public override string Name => "text";

    public override string Title => "Text";

    public override void Build(Sheet sheet)
    {
        sheet.Card("Styles", 32, 190, 1088, 760);
        var y = 330f;
        foreach (var style in (string[])["title", "heading", "button", "number", "value", "text", "note"])
        {
            sheet.Line($"{style} 1,234", style, 80, y);
            y += 92;
        }

        sheet.Card("Tags", 32, 970, 1088, 760);
        // The lines include hard cases: tags that are left open or closed out of order, a bare
        // "<", and an unknown tag that should stay visible as text.
        string[] lines =
        [
            "<color=#E5484D>Colour</color> and <color=Kit/Blue>named colour</color>",
            "<size=50>Size</size> <size=0.8em>relative</size> <size=+12>more</size>",
            "Price <sprite=03>4,500 and <sprite=1>12 runes",
            "Up <voffset=0.3em>voffset</voffset> and 25<sup>%</sup>",
            "<style=newstat>named style</style> <style=btn-fish>800",
            "Out of <size=48><color=#3DA5F4>or</size>der</color>, left <color=#2F9A3E>open",
            "No tags: 3 < 5 and <unknown> stays",
        ];
        y = 1110;
        foreach (var line in lines)
        {
            sheet.Line(line, "text", 80, y);
            y += 92;
        }
    }
}
