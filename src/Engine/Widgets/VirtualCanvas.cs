using System.Numerics;

namespace Kelvar.Engine;

/// <summary>
/// Long lists and grids: lays out one light placeholder for each entry and says which of them can be seen,
/// so that their owner shows real widgets only there.
/// </summary>
public sealed class VirtualCanvas : IDisposable
{
    private static readonly Vector3 PooledPosition = new(0, -10000, -10000);
    private static readonly Rect WholeStage = new(StageSpace.ToWorld(-StageSpace.Size / 2).AsVector2(), StageSpace.Size / StageSpace.UnitsPerWorldUnit);

    private readonly List<VirtualElement> _currentElements = [];
    private readonly Stack<VirtualElement> _pool = new();
    private readonly RectTransform _root;
    private readonly RectTransform? _clipRect;
    private readonly GameObject _elementTemplate;

    /// <param name="root">A row, column or grid that arranges the placeholders.</param>
    /// <param name="clipRect">The part that can be seen, such as a scroll view; none is the whole stage.</param>
    public VirtualCanvas(RectTransform root, RectTransform? clipRect)
    {
        (_root, _clipRect) = (root, clipRect);
        _elementTemplate = new GameObject("Element", root) { Active = false };
        _elementTemplate.AddComponent<LayoutElement>();
        Stage.Current.AfterLayout += Update;
    }

    /// <summary>A placeholder has come into sight or left it; see <see cref="VirtualElement.CurrentlyVisible"/>.</summary>
    public event Action<int, VirtualElement>? OnIndexVisibilityChanged;

    /// <summary>A placeholder is about to go, with everything that still stands below it.</summary>
    public event Action<int, VirtualElement>? OnIndexRemoved;

    /// <summary>While false nothing is checked or reported.</summary>
    public bool Enabled { get; set; } = true;

    public int Count => _currentElements.Count;

    /// <summary>Adds placeholders at the end, or removes them from there, one report each.</summary>
    public void SetCount(int count)
    {
        while (Count < count)
        {
            Insert(Count);
        }

        while (Count > count)
        {
            var last = Count - 1;
            var element = _currentElements[last];
            _currentElements.RemoveAt(last);
            OnIndexRemoved?.Invoke(last, element);
            OnPoolElement(element);
        }
    }

    public void Clear() => SetCount(0);

    public void Insert(int index)
    {
        var element = _pool.TryPop(out var spare) ? spare : CreateElement();
        element.Transform.LocalPosition = Vector3.Zero;
        element.Layout.IgnoreLayout = false;
        element.Transform.SiblingIndex = index + 1;
        _currentElements.Insert(index, element);
    }

    /// <summary>The size of placeholders that are made from now on.</summary>
    public void SetElementSize(Vector2 size) => _elementTemplate.Transform.Size = size;

    /// <summary>Where a placeholder lies below the root.</summary>
    public Vector3 GetPlace(int index) => _currentElements[index].Transform.LocalPosition;

    public bool IsElementVisible(int index) => index < Count && _currentElements[index].CurrentlyVisible;

    /// <summary>Ends the checks; the placeholders stay where they are.</summary>
    public void Dispose() => Stage.Current.AfterLayout -= Update;

    private VirtualElement CreateElement() => new(_elementTemplate.Instantiate(_root, active: true).Transform);

    /// <summary>Spare ones stand behind all others, so that the place of an entry among its siblings follows from its index.</summary>
    private void OnPoolElement(VirtualElement element)
    {
        element.CurrentlyVisible = false;
        element.Layout.IgnoreLayout = true;
        (element.Layout.PreferredWidth, element.Layout.PreferredHeight) = (-1, -1);
        element.Transform.DestroyChildren();
        element.Transform.SetAsLastSibling();
        element.Transform.Position = PooledPosition;
        _pool.Push(element);
    }

    private void Update()
    {
        if (!Enabled || !_root.IsAlive)
        {
            return;
        }

        var clip = _clipRect?.WorldRect ?? WholeStage;
        for (var i = 0; i < _currentElements.Count; i++)
        {
            CheckOverlap(i, _currentElements[i], clip);
        }
    }

    private void CheckOverlap(int index, VirtualElement element, Rect clip)
    {
        var isVisible = clip.Overlaps(element.Transform.WorldRect);
        if (isVisible != element.CurrentlyVisible)
        {
            element.CurrentlyVisible = isVisible;
            OnIndexVisibilityChanged?.Invoke(index, element);
        }
    }

    /// <summary>The placeholder of one entry. Its owner puts a widget below it while it can be seen.</summary>
    public sealed class VirtualElement(RectTransform transform)
    {
        public RectTransform Transform { get; } = transform;

        public LayoutElement Layout { get; } = transform.GetComponent<LayoutElement>()!;

        public bool CurrentlyVisible { get; internal set; }
    }
}
