using Kelvar.Engine;

namespace Kelvar;

/// <summary>
/// The room that a title's ribbon takes in a popup. At the top of the popup the ribbon hangs over the frame and needs little;
/// anywhere else it needs its full height.
/// </summary>
public sealed partial class RibbonSpace : Component, ILayoutElement
{
    [Authored] private float _heightAtTop;
    [Authored] private float _heightInside;

    /// <summary>What stands in the column of the popup.</summary>
    [Authored] private ComponentBlockBase _block;

    public float MinHeight => PreferredHeight;

    public float PreferredHeight => IsAtTop ? _heightAtTop : _heightInside;

    private bool IsAtTop
    {
        get
        {
            if (_block.Transform.Parent is not { } column)
            {
                return true;
            }

            foreach (var neighbour in column.Children)
            {
                if (neighbour.GameObject.Active && neighbour.GetComponent<LayoutElement>() is not { IgnoreLayout: true })
                {
                    return neighbour == _block.Transform;
                }
            }

            return true;
        }
    }
}
