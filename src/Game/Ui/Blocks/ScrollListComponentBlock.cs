/*
 * Turns a list of entries into pages of a scroll root, with one dot per page. Show clears the last
 * list, takes a visual from the pool for each entry, lets the entry fill it and then listens for
 * page changes, which move the lit dot and reach the caller's callback. Visuals are reused between
 * lists, while dots are destroyed and made anew.
 */
using Kelvar.Core;
using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>A list to leaf through, one entry at a time, with a dot for each.</summary>
public sealed partial class ScrollListComponentBlock : ComponentBlockBase
{
    [Authored] private GameObject _itemPrefab;
    [Authored] private UIScrollable _scrollRoot;
    [Authored] private PageDot _dotPrefab;
    [Authored] private RectTransform _scrollIndicator;

    private readonly BusConnections _connections = new();
    private readonly List<ItemData> _itemList = [];
    private Action<IScrollableItem>? _onItemSelectedCallback;

    /// <summary>
    /// Made on first use, because a field initializer couldn't refer to the instance methods it is
    /// given.
    /// </summary>
    private GenericPool<GameObject> ItemPool => field ??= new(CreateNewItem, OnDepoolItem, OnPoolItem, 0);

    public void Show(IReadOnlyList<IScrollableItem> items, Action<IScrollableItem>? onItemSelected)
    {
        ResetState();
        foreach (var (index, item) in items.Index())
        {
            var (visual, dot) = (ItemPool.Get(), _dotPrefab.Instantiate(_scrollIndicator));
            item.Fill(visual);
            dot.OnTap(() => _scrollRoot.TurnTo(index));
            // Kept in the order of the items, so that a page index finds its entry, visual and dot
            // here.
            _itemList.Add(new ItemData(item, visual, dot));
        }

        _scrollIndicator.GameObject.Active = items.Count > 1;
        _scrollRoot.SetCanScroll(items.Count > 1);
        Show();
        _scrollRoot.SnapToIndex(0);
        ShowDot(0);
        _onItemSelectedCallback = onItemSelected;
        // Connected only after the snap to page 0, so opening the list isn't reported as a choice;
        // that is why the first dot is lit by hand.
        _connections.Connect(_scrollRoot.EventBus.OnSelectedIndexChange, OnIndexSelected);
    }

    public override void ResetState()
    {
        _connections.Dispose();
        // Has to run before the list is cleared, which is where the visuals in use are recorded.
        _itemList.ForEach(item => ItemPool.Pool(item.Visual));
        _itemList.Clear();
        _scrollIndicator.DestroyChildren();
    }

    private GameObject CreateNewItem() => _itemPrefab.Instantiate(Transform, active: false);

    private void OnDepoolItem(GameObject item)
    {
        item.Transform.SetParent(_scrollRoot.Content);
        item.Active = true;
    }

    /// <summary>Idle visuals stand aside, because every child of the content is a page.</summary>
    private void OnPoolItem(GameObject item)
    {
        item.Active = false;
        item.Transform.SetParent(Transform);
    }

    private void OnIndexSelected(int index)
    {
        ShowDot(index);
        _onItemSelectedCallback?.Invoke(_itemList[index].Data);
    }

    private void ShowDot(int index)
    {
        for (var i = 0; i < _itemList.Count; i++)
        {
            _itemList[i].Dot.SetFilledImageVisibility(i == index);
        }
    }

    private sealed record ItemData(IScrollableItem Data, GameObject Visual, PageDot Dot);
}
