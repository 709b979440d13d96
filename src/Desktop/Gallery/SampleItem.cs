/*
 * Fills a list entry's "picture" and "text" children with the building's sprite and localized
 * name; both children must exist with their components.
 */
using Kelvar.Engine;
using OmbrelNet.Localization;

namespace Kelvar.Desktop.Gallery;

/// <summary>A building in a list.</summary>
internal sealed class SampleItem(string picture, string nameKey) : IScrollableItem
{
    public void Fill(GameObject visual)
    {
        visual.Transform.Find("picture")!.GetComponent<Picture>()!.Art = Sprites.Get("home/buildings/" + picture);
        visual.Transform.Find("text")!.GetComponent<Label>()!.Text = LocalizationManager.GetLocalizedValue(nameKey);
    }
}
