namespace Kelvar.Engine;

/// <summary>Sizes given by hand, which count before those of the content; -1 leaves the content its say.</summary>
public sealed partial class LayoutElement : Component, ILayoutElement
{
    [Authored]
    public float MinWidth { get; set => Change(ref field, value); } = -1;

    [Authored]
    public float PreferredWidth { get; set => Change(ref field, value); } = -1;

    [Authored]
    public float FlexibleWidth { get; set => Change(ref field, value); } = -1;

    [Authored]
    public float MinHeight { get; set => Change(ref field, value); } = -1;

    [Authored]
    public float PreferredHeight { get; set => Change(ref field, value); } = -1;

    [Authored]
    public float FlexibleHeight { get; set => Change(ref field, value); } = -1;

    /// <summary>Rows, columns and grids act as if the object were not there.</summary>
    [Authored]
    public bool IgnoreLayout
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                Transform.Parent?.MarkContent();
            }
        }
    }

    [Authored]
    public int LayoutPriority { get; set; } = 1;

    private void Change(ref float size, float value)
    {
        if (size != value)
        {
            size = value;
            Transform.MarkSize();
        }
    }
}
