/*
 * Raises enter and exit events by comparing the chain of objects under the pointer, from the
 * topmost up to its root, with the chain of the call before.
 */
namespace Kelvar.Engine;

public sealed partial class Pointer
{
    private List<GameObject> _hovered = [];
    private List<GameObject> _hoveredNow = [];

    /// <summary>Everything from the topmost object up to its root counts as entered.</summary>
    private void Hover(GameObject? top)
    {
        _hoveredNow.Clear();
        for (Transform? node = top?.Transform; node is not null; node = node.Parent)
        {
            _hoveredNow.Add(node.GameObject);
        }

        (_hovered, _hoveredNow) = (_hoveredNow, _hovered);
        // After the swap _hoveredNow holds the earlier chain, so what is missing from _hovered has
        // been left; exits go out before enters.
        foreach (var left in _hoveredNow)
        {
            if (!_hovered.Contains(left))
            {
                Send<IPointerExitHandler>(left, static (handler, pointer) => handler.OnPointerExit(pointer));
            }
        }

        foreach (var entered in _hovered)
        {
            if (!_hoveredNow.Contains(entered))
            {
                Send<IPointerEnterHandler>(entered, static (handler, pointer) => handler.OnPointerEnter(pointer));
            }
        }
    }
}
