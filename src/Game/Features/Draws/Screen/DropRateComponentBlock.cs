/*
 * Shows a list of odds through a virtual canvas, with rows just for the indexes that it reports as
 * visible. Show stores the items and gives the canvas their count. The canvas's events then fill a
 * row from the pool, or a new one, and note it in _shown under its index. PutAway takes it out of
 * there and back to the pool.
 */
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The odds of a draw. Only the dragons that are in sight have a card.</summary>
public sealed partial class DropRateComponentBlock : ComponentBlockBase
{
    private readonly Dictionary<int, DragonCardCount> _shown = [];
    private readonly Stack<DragonCardCount> _itemPool = [];

    [Authored] private DragonCardCount _dragonCardCountTemplate;
    [Authored] private RectTransform _content;
    [Authored] private RectTransform _clipRect;
    [Authored] private RectTransform _spares;
    [Authored] private ScrollView _scroll;

    private LocalDragonCardPool? _dragonCardPool;
    private VirtualCanvas? _virtualCanvas;
    private List<DropRateItem> _items = [];

    public void Show(List<DropRateItem> items)
    {
        ResetState();
        // Made once and kept, so that its two events aren't connected again with each Show.
        if (_virtualCanvas == null)
        {
            _virtualCanvas = new VirtualCanvas(_content, _clipRect);
            _virtualCanvas.OnIndexVisibilityChanged += OnVisibilityChanged;
            _virtualCanvas.OnIndexRemoved += (index, _) => PutAway(index);
        }

        // Has to come before SetCount: OnVisibilityChanged looks rows up in _items, and must not
        // meet the former list.
        _items = items;
        _virtualCanvas.SetCount(items.Count);
        Show();
        _content.RebuildLayout();
        _scroll.VerticalNormalizedPosition = 1;
    }

    public override void ResetState()
    {
        _virtualCanvas?.Clear();
        _dragonCardPool?.ReleaseAll();
        // The pooled rows lie under _spares and are destroyed with it, so the pool must forget
        // them too.
        _itemPool.Clear();
        _spares.DestroyChildren();
    }

    protected override void OnDestroyed()
    {
        _virtualCanvas?.Dispose();
        _dragonCardPool?.ReleaseAll();
    }

    private void OnVisibilityChanged(int index, VirtualCanvas.VirtualElement element)
    {
        // An index can be reported again while it has a row. That row goes back first and, as the
        // pool is a stack, is the one popped below.
        PutAway(index);
        if (!element.CurrentlyVisible)
        {
            return;
        }

        if (!_itemPool.TryPop(out var row))
        {
            row = _dragonCardCountTemplate.Instantiate(element.Transform);
            // A row gets its card once and keeps it in the pool, hence the ResetCard before each
            // new dragon.
            row.SetDragonCard((_dragonCardPool ??= new()).Get());
        }

        var (card, item) = (row.DragonCard!, _items[index]);
        row.Transform.SetParent(element.Transform);
        row.Transform.AnchoredPosition = default;
        row.SetText(item.Text);
        card.ResetCard();
        card.ShowMaxedDragon(item.DragonData);
        card.GetOrCreateInspector().ReadyInspection(item.DragonData, DragonTooltips.Show);
        _shown[index] = row;
    }

    private void PutAway(int index)
    {
        if (_shown.Remove(index, out var row))
        {
            row.Transform.SetParent(_spares);
            _itemPool.Push(row);
        }
    }
}
