using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>One entry of a <see cref="ScrollListComponentBlock"/>.</summary>
public interface IScrollableItem
{
    /// <summary>Shows itself in a visual that may have shown another entry before.</summary>
    void Fill(GameObject visual);
}

/// <summary>A list to leaf through, one entry at a time, with a dot for each.</summary>
public sealed partial class ScrollListComponentBlock : ComponentBlockBase
{
    [Authored] private GameObject _itemPrefab;
    [Authored] private PageView _scrollRoot;
    [Authored] private PageDot _dotPrefab;
    [Authored] private RectTransform _scrollIndicator;

    private readonly List<(IScrollableItem Data, GameObject Visual)> _itemList = [];
    private GenericPool<GameObject>? _itemPool;
    private Action<IScrollableItem>? _onItemSelectedCallback;

    /// <summary>Idle visuals stand aside, because every child of the content is a page.</summary>
    private GenericPool<GameObject> ItemPool => _itemPool ??= new(
        () => _itemPrefab.Instantiate(Transform, active: false),
        item => Move(item, _scrollRoot.Content, isActive: true),
        item => Move(item, Transform, isActive: false),
        0);

    public void Show(IReadOnlyList<IScrollableItem> items, Action<IScrollableItem>? onItemSelected)
    {
        ResetState();
        _onItemSelectedCallback = onItemSelected;
        foreach (var item in items)
        {
            var visual = ItemPool.Get();
            item.Fill(visual);
            _itemList.Add((item, visual));
            _dotPrefab.Instantiate(_scrollIndicator);
        }

        _scrollIndicator.GameObject.Active = items.Count > 1;
        _scrollRoot.PageChanged.AddListener(OnIndexSelected);
        Show();
        _scrollRoot.SnapToIndex(0);
        ShowDot(0);
    }

    public override void ResetState()
    {
        _scrollRoot.PageChanged.RemoveAllListeners();
        _itemList.ForEach(item => ItemPool.Pool(item.Visual));
        _itemList.Clear();
        _scrollIndicator.DestroyChildren();
    }

    private static void Move(GameObject item, RectTransform parent, bool isActive)
    {
        item.Transform.SetParent(parent);
        item.Active = isActive;
    }

    private void OnIndexSelected(int index)
    {
        ShowDot(index);
        _onItemSelectedCallback?.Invoke(_itemList[index].Data);
    }

    private void ShowDot(int index)
    {
        var dots = _scrollIndicator.GameObject.GetComponentsInChildren<PageDot>(includeInactive: true);
        for (var i = 0; i < dots.Count; i++)
        {
            dots[i].SetFilledImageVisibility(i == index);
        }
    }
}
