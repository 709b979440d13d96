namespace Kelvar.Engine;

/// <summary>
/// A component that says how much room its object needs. Layout first asks for the input of one axis, then reads the three sizes of it;
/// widths are final when the input for heights is asked for. A negative size means "no opinion".
/// </summary>
public interface ILayoutElement
{
    float MinWidth => -1;

    float PreferredWidth => -1;

    /// <summary>Share of the room that is left over when everyone has the preferred width.</summary>
    float FlexibleWidth => -1;

    float MinHeight => -1;

    float PreferredHeight => -1;

    float FlexibleHeight => -1;

    /// <summary>The highest opinion counts. From 1 on it also counts against a size that was given to the rectangle itself.</summary>
    int LayoutPriority => 0;

    void CalculateLayoutInputHorizontal()
    {
    }

    void CalculateLayoutInputVertical()
    {
    }
}
