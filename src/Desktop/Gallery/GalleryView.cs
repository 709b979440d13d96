using System.Collections;
using Kelvar.Engine;

namespace Kelvar.Desktop.Gallery;

/// <summary>Shows one page of the gallery at a time and leafs through them with the arrow keys.</summary>
internal sealed class GalleryView : Component
{
    private GameObject? _shown;
    private Routine? _opening;
    private int _index;

    /// <summary>Opens the page once the one before has put everything away that both use.</summary>
    public void Show(GalleryPage page)
    {
        _index = Array.IndexOf(GalleryPages.All.Value, page);
        _shown?.Destroy();
        _opening?.Stop();
        _opening = StartRoutine(Open(page));
    }

    protected override void OnFrame()
    {
        var keyboard = Stage.Current.Keyboard;
        var step = keyboard.WentDown(Key.Right) ? 1 : keyboard.WentDown(Key.Left) ? -1 : 0;
        if (step != 0)
        {
            var pages = GalleryPages.All.Value;
            Show(pages[(_index + step + pages.Length) % pages.Length]);
        }
    }

    private IEnumerator Open(GalleryPage page)
    {
        yield return WaitForEndOfFrame.Instance;
        yield return null;
        _shown = new GameObject(page.Name);
        _shown.AddComponent<Canvas>();
        var sheet = new Sheet(_shown.Transform);
        if (page.HasPaper)
        {
            sheet.Picture("ui/paper", 576, 1024);
        }

        page.Build(sheet);
        if (page.HasHeading)
        {
            sheet.Picture("ui/ribbon_red", 576, 92, 760, 120);
            sheet.Label(page.Title, "title", 576, 84);
        }
    }
}
