/*
 * Keeps a recycled column of entries, folds it under a header and opens a tooltip beside a tapped
 * entry. Fill, Add and Insert put data into RecycledViews, which calls Init on a view when its
 * slot comes into sight; a tap then goes from the view to OnSelected, which places the tooltip and
 * tells the owner. The list is created in OnCreated, or earlier if an entry is inserted before
 * that, so members that don't insert allow for its being null.
 */
using System.Numerics;
using Kelvar;
using Kelvar.Engine;

namespace Social;

/// <summary>A long list that can be folded away under its header, with a tooltip for its entries.</summary>
public abstract partial class ScrollableGroupPanel<TEntryPanel, TEntryData> : Component where TEntryPanel : ScrollableEntryPanel<TEntryData>
{
    /// <summary>The column of the entries.</summary>
    [Authored] private RectTransform _container;
    [Authored] private RectTransform _clipRect;
    [Authored] private ScrollView _scrollRect;

    /// <summary>A template with a <typeparamref name="TEntryPanel"/> at its root.</summary>
    [Authored] private GameObject _entryTemplate;
    [Authored] private Button? _header;
    [Authored] private RectTransform? _headerArrow;
    [Authored] private SocialTooltip? _tooltip;

    /// <summary>Zero takes the size of the template.</summary>
    [Authored] private Vector2 _elementSize;

    private RecycledViews<TEntryPanel, TEntryData>? _items;
    private Action<TEntryData>? _onSelected;
    private Action<TEntryData, int>? _onOptionSelected;
    private bool _maximized;
    private double _arrivalTime;

    public int Count => _items?.Count ?? 0;

    public SocialTooltip? Tooltip => _tooltip;

    private RecycledViews<TEntryPanel, TEntryData> Items => _items ??= InitVirtualCanvas();

    /// <summary>Shows these entries in place of the earlier ones, and unfolds the list. The rows of one that was empty come in one by one.</summary>
    public void Fill(IEnumerable<TEntryData> entries)
    {
        // Has to read Count before Clear empties the list. Refilling a list that had entries keeps
        // the earlier time, so the arrival of its rows doesn't begin anew.
        _arrivalTime = Count == 0 ? FrameTime.GameTime : _arrivalTime;
        Clear();
        foreach (var data in entries)
        {
            Add(data);
        }

        _maximized = true;
        RefreshListVisibility();
    }

    public void Add(TEntryData data) => Insert(Count, data);

    public void Insert(int index, TEntryData data) => Items.Insert(index, data);

    public void SetCallback(Action<TEntryData>? callback) => _onSelected = callback;

    public void SetOptionCallback(Action<TEntryData, int>? callback) => _onOptionSelected = callback;

    public void SetHeaderText(string text) => _header?.GetComponentInChildren<Label>(includeInactive: true)?.Text = text;

    public void Clear()
    {
        _items?.Clear();
        // The callback holds the data of the entry last tapped, which is now leaving the list.
        _tooltip?.SetCallback(null);
    }

    public void RebuildLayout() => _container.RebuildLayout();

    /// <summary>Brings an entry into the middle, as far as the ends of the list allow.</summary>
    public void ScrollTo(int index)
    {
        RebuildLayout();
        var (length, view) = (_container.Size.Y, _scrollRect.Viewport.Size.Y);
        // Takes the rows as equally high. With 10 entries in a column of 1000 and a viewport of
        // 400, index 5 has its middle at 550; (550 - 200) / 600 is about 0.58, so the position
        // becomes about 0.42, where 1 is the top. Index 0 gives -0.25, clamped to 0, and stays at
        // the top. Both Max calls prevent a division by zero, for an empty list and for a column
        // as long as the viewport.
        var middle = length * (index + 0.5f) / Math.Max(Count, 1);
        _scrollRect.VerticalNormalizedPosition = 1 - Math.Clamp((middle - (view / 2)) / Math.Max(length - view, 1), 0, 1);
    }

    public void ScrollToBottom() => _scrollRect.VerticalNormalizedPosition = 0;

    /// <summary>
    /// False before the list exists, but true for one that exists and is empty.
    /// </summary>
    public bool IsLastElementVisible() => _items != null && (Count == 0 || _items.Slots.IsElementVisible(Count - 1));

    protected override void OnCreated()
    {
        _header?.Click.AddListener(OnHeaderPressed);
        _items ??= InitVirtualCanvas();
    }

    protected override void OnEnabled() => _items?.Slots.Enabled = true;

    protected override void OnDisabled() => _items?.Slots.Enabled = false;

    protected override void OnDestroyed()
    {
        _items?.Dispose();
        _items = null;
    }

    private RecycledViews<TEntryPanel, TEntryData> InitVirtualCanvas()
    {
        var template = _entryTemplate.GetComponent<TEntryPanel>()
            ?? throw new InvalidOperationException($"The entries of {this} need a template with a {typeof(TEntryPanel).Name}.");
        var items = new RecycledViews<TEntryPanel, TEntryData>(
            template, _container, _clipRect, Show, static view => view.ResetPanel());
        items.Slots.SetElementSize(_elementSize == Vector2.Zero ? template.Transform.Size : _elementSize);
        return items;

        void Show(TEntryPanel view, TEntryData data, int index)
        {
            view.Transform.Size = _elementSize == Vector2.Zero ? view.Transform.Size : _elementSize;
            view.Init(data, index, () => OnSelected(view));
            RowArrival.Play(view, view.Transform.Parent!, index, FrameTime.GameTime - _arrivalTime);
        }
    }

    private void OnSelected(TEntryPanel entry)
    {
        // Taken now, because the recycled view may show another entry by the time a tooltip button
        // is pressed.
        var data = entry.Data;
        _tooltip?.SetCallback(option => _onOptionSelected?.Invoke(data, option));
        _tooltip?.SnapTo(entry.Transform, addHalfHeight: false);
        // Has to follow SnapTo, which shows the tooltip in any case: an entry without options, as
        // by default, hides it again here.
        _tooltip?.SetActiveButtons(entry.GetTooltipOptions());
        _onSelected?.Invoke(data);
    }

    private void OnHeaderPressed()
    {
        _maximized = !_maximized;
        RefreshListVisibility();
        SocialUtil.RebuildLayout(GameObject);
    }

    private void RefreshListVisibility()
    {
        _container.GameObject.Active = _maximized;
        _headerArrow?.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, _maximized ? MathF.PI : 0);
    }
}
