using Kelvar.Engine;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>What the player chooses with: tabs, pages, lists of choices, and buttons that can be held.</summary>
internal sealed class SelectorsPage : GalleryPage
{
    public override string Name => "selectors";

    public override string Title => "Selectors";

    public override void Build(Sheet sheet)
    {
        sheet.Root.GameObject.AddComponent<Popups>();
        Templates.Get("SelectorsView").Instantiate(sheet.Root);
    }
}

/// <summary>Marks the dot of the page that is seen, and says what was held.</summary>
internal sealed partial class SelectorsView : Component
{
    [Authored] private UIScrollable _pages;
    [Authored] private PageDot[] _dots = [];
    [Authored] private UIHoldableButton _holdable;
    [Authored] private Label _said;

    protected override void OnCreated()
    {
        _pages.EventBus.OnSelectedIndexChange.Connect(ShowDot);
        _holdable.Click.AddListener(() => _said.Text = "A tap");
        _holdable.OnHoldEnterEvent += () => _said.Text = "Held ...";
        _holdable.OnHoldExitEvent += () => _said.Text = "... and let go";
        ShowDot(0);
    }

    private void ShowDot(int index)
    {
        for (var i = 0; i < _dots.Length; i++)
        {
            _dots[i].SetFilledImageVisibility(i == index);
        }
    }
}
