using Kelvar.Engine;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>The portraits of all dragons at the size of a card.</summary>
internal sealed class DragonPortraitsPage : GalleryPage
{
    private const int Columns = 7;

    public override string Name => "dragon-portraits";

    public override string Title => "Portraits";

    public override void Build(Sheet sheet)
    {
        var kinds = DragonArt.Kinds.ToList();
        for (var i = 0; i < kinds.Count; i++)
        {
            var picture = sheet.Place(kinds[i], 102 + (158 * (i % Columns)), 290 + (190 * (i / Columns)), 150, 150).GameObject.AddComponent<Picture>();
            picture.Art = DragonArt.GetPortrait(kinds[i]);
        }
    }
}
