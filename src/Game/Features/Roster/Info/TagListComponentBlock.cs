using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A dragon in the list of a tag.</summary>
public sealed record TagItem(DragonData Dragon, bool IsOwned);

/// <summary>The cards of the dragons that have a tag. Those that the player lacks are dark.</summary>
public sealed partial class TagListComponentBlock : ComponentBlockBase
{
    private const float Tallest = 820;
    private const float Frame = 16;

    [Authored] private DragonSelection _list;

    /// <summary>Grows with the rows, and the block with it until the rest has to be scrolled.</summary>
    [Authored] private RectTransform _rows;

    public void Show(IEnumerable<TagItem> items)
    {
        Show();
        _list.SetOnClickActions(null, DragonTooltips.Show);
        foreach (var (kind, isOwned) in items)
        {
            _list.AddDragon(kind, updateCount: false).OnButtonSet = entry => entry.Button!.ShowWithState(isOwned ? CardState.Owned : CardState.ParentsKnown, kind);
        }

        _list.UpdateCount();
        _rows.RebuildLayout();
        Transform.Size = Transform.Size with { Y = Math.Min(_rows.Size.Y + Frame, Tallest) };
        _list.ResetScroll();
    }

    public override void ResetState() => _list.Clear();
}
