using Kelvar.Engine;

namespace Kelvar.Desktop.Gallery;

/// <summary>A building in a list.</summary>
internal sealed class SampleItem(string building) : IScrollableItem
{
    public void Fill(GameObject visual)
    {
        visual.Transform.Find("picture")!.GetComponent<Picture>()!.Art = Sprites.Get("home/buildings/" + building);
        visual.Transform.Find("text")!.GetComponent<Label>()!.Text = building.Replace('_', ' ');
    }
}
