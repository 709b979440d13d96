using Kelvar.Engine;

namespace Kelvar.Battle;

/// <summary>Leafs through the pages of a log window.</summary>
public sealed partial class PageSelector : Component
{
    [Authored] private Label _pageTitleLabel;

    private List<string> _pageTitles = [];

    /// <summary>Raised with the page to show, also when that is the old one.</summary>
    public event Action<int>? OnPageChanged;

    public int CurrentlySelectedPage { get; private set; }

    public void Initialize(int currentPage, List<string> pageTitles)
    {
        _pageTitles = pageTitles;
        Select(currentPage);
    }

    public void OnPrevious() => Select(CurrentlySelectedPage - 1);

    public void OnNext() => Select(CurrentlySelectedPage + 1);

    private void Select(int page)
    {
        CurrentlySelectedPage = Math.Clamp(page, 0, _pageTitles.Count - 1);
        _pageTitleLabel.Text = _pageTitles[CurrentlySelectedPage];
        OnPageChanged?.Invoke(CurrentlySelectedPage);
    }
}
