using System.Numerics;
using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Social;

/// <summary>The entries of a long list or grid, of which only those in sight have a view.</summary>
internal sealed class RecycledViews<TView, TData> : IDisposable where TView : Component
{
    private readonly List<(TData Data, TView? View)> _items = [];
    private readonly GenericPool<TView> _itemPool;
    private readonly Action<TView, TData, int> _fill;

    /// <param name="fill">Shows an entry, whose index is given, in a view.</param>
    /// <param name="reset">Lets a view forget its entry.</param>
    public RecycledViews(TView template, RectTransform container, RectTransform clipRect, Action<TView, TData, int> fill, Action<TView> reset)
    {
        _fill = fill;
        _itemPool = new(() => template.Instantiate(clipRect, active: false), null, PutAside, 0);
        Slots = new VirtualCanvas(container, clipRect);
        Slots.OnIndexVisibilityChanged += OnVisibilityChanged;

        // Not among the placeholders, whose places follow from their order.
        void PutAside(TView view)
        {
            reset(view);
            view.GameObject.Active = false;
            view.Transform.SetParent(clipRect);
        }
    }

    public VirtualCanvas Slots { get; }

    public int Count => _items.Count;

    public void Insert(int index, TData data)
    {
        _items.Insert(index, (data, null));
        Slots.Insert(index);
    }

    public void Clear()
    {
        for (var i = 0; i < _items.Count; i++)
        {
            Release(i);
        }

        _items.Clear();
        Slots.Clear();
    }

    /// <summary>Views listen to records that outlive them, so each has to hear of its end.</summary>
    public void Dispose()
    {
        Clear();
        Slots.Dispose();
    }

    private void OnVisibilityChanged(int index, VirtualCanvas.VirtualElement slot)
    {
        Release(index);
        if (slot.CurrentlyVisible)
        {
            var view = _itemPool.Get();
            _items[index] = (_items[index].Data, view);
            view.Transform.SetParent(slot.Transform);
            view.Transform.LocalPosition = Vector3.Zero;
            view.GameObject.Active = true;
            Widget.RenewAll(view.GameObject);
            _fill(view, _items[index].Data, index);
        }
    }

    private void Release(int index)
    {
        if (_items[index].View is { } view)
        {
            _items[index] = (_items[index].Data, null);
            _itemPool.Pool(view);
        }
    }
}
