/*
 * Fills a recycled grid from a sequence and hands the tapped view to one callback. The first added
 * item creates the list through Items; after that RecycledViews calls back to set up a view when
 * its slot comes into sight and to reset it when it is released. Enabling, disabling, clearing and
 * destroying do nothing while no list has been created.
 */
using Kelvar;
using Kelvar.Engine;

namespace Social;

/// <summary>A grid of pictures, of which the player taps one.</summary>
public abstract partial class ImageSelectionComponentBlock<TElementView, TElementData> : ComponentBlockBase
    where TElementView : SelectableImage<TElementData>
    where TElementData : class
{
    /// <summary>A template with a <typeparamref name="TElementView"/> at its root.</summary>
    [Authored] private GameObject _itemTemplate;
    [Authored] private RectTransform _contentParent;
    [Authored] private RectTransform _clipRect;
    [Authored] private ScrollView _scroll;

    private RecycledViews<TElementView, TElementData>? _items;
    /// <summary>
    /// Looked up at the tap, not when a view is set up, so a new callback also reaches views
    /// already in sight.
    /// </summary>
    private Action<TElementView>? _onItemSelected;

    public int Count => _items?.Count ?? 0;

    /// <summary>
    /// A template without the needed component throws here, at the first item added.
    /// </summary>
    private RecycledViews<TElementView, TElementData> Items => _items ??= new(
        _itemTemplate.GetComponent<TElementView>() ?? throw new InvalidOperationException($"{this} needs a template with a {typeof(TElementView).Name}."),
        _contentParent,
        _clipRect,
        (view, data, _) => view.SetupItem(data, () => _onItemSelected?.Invoke(view)),
        static view => view.ResetItem());

    public void ShowWithData(IEnumerable<TElementData> data, Action<TElementView> onSelected)
    {
        Clear();
        AddItems(data);
        _onItemSelected = onSelected;
        Show();
        _scroll.VerticalNormalizedPosition = 1;
    }

    public void AddItems(IEnumerable<TElementData> data)
    {
        foreach (var element in data)
        {
            AddItem(element);
        }
    }

    public void AddItem(TElementData data) => Items.Insert(Count, data);

    public void Clear() => _items?.Clear();

    public override void ResetState() => Clear();

    protected override void OnEnabled() => _items?.Slots.Enabled = true;

    protected override void OnDisabled() => _items?.Slots.Enabled = false;

    protected override void OnDestroyed() => _items?.Dispose();
}
