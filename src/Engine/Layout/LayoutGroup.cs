namespace Kelvar.Engine;

/// <summary>Arranges its children, in their order. Without a size of its own, the object becomes as large as they need.</summary>
public abstract partial class LayoutGroup : Component, ILayoutElement
{
    private readonly List<RectTransform> _members = [];
    private LayoutSize _width;
    private LayoutSize _height;

    /// <summary>Room between the edges and the children.</summary>
    [Authored]
    public Insets Padding { get; set => Change(ref field, value); }

    /// <summary>Where the children go when there is more room than they need.</summary>
    [Authored]
    public Alignment Align { get; set => Change(ref field, value); }

    public float MinWidth => _width.Min;

    public float PreferredWidth => _width.Preferred;

    public float FlexibleWidth => _width.Flexible;

    public float MinHeight => _height.Min;

    public float PreferredHeight => _height.Preferred;

    public float FlexibleHeight => _height.Flexible;

    /// <summary>The children that take part, in order.</summary>
    internal List<RectTransform> Members => _members;

    void ILayoutElement.CalculateLayoutInputHorizontal()
    {
        CollectMembers();
        _width = Measure(Axis.Horizontal);
    }

    void ILayoutElement.CalculateLayoutInputVertical()
    {
        CollectMembers();
        _height = Measure(Axis.Vertical);
    }

    internal void Arrange(Axis axis)
    {
        CollectMembers();
        ArrangeMembers(axis);
    }

    private protected abstract LayoutSize Measure(Axis axis);

    private protected abstract void ArrangeMembers(Axis axis);

    private protected float PaddingBefore(Axis axis) => axis == Axis.Horizontal ? Padding.Left : Padding.Top;

    private protected float PaddingOf(Axis axis) =>
        axis == Axis.Horizontal ? Padding.Left + Padding.Right : Padding.Top + Padding.Bottom;

    /// <summary>The room between the paddings.</summary>
    private protected float RoomOf(Axis axis) =>
        (axis == Axis.Horizontal ? Transform.Size.X : Transform.Size.Y) - PaddingOf(axis);

    private protected void Change<T>(ref T field, T value)
    {
        if (!EqualityComparer<T>.Default.Equals(field, value))
        {
            field = value;
            GameObject?.Transform.MarkContent();
        }
    }

    protected override void OnEnabled() => Transform.MarkContent();

    private void CollectMembers()
    {
        _members.Clear();
        for (var i = 0; i < Transform.Children.Count; i++)
        {
            if (Transform.Children[i].TakesPart)
            {
                _members.Add(Transform.Children[i]);
            }
        }
    }
}
