/*
 * Works out how much room an object needs along one axis from its enabled ILayoutElement
 * components. RectTransform.Measure calls Of and keeps the answer for the pass. For each
 * component, Ask runs the calculation for that axis before reading its numbers, then Take settles
 * minimum, preferred and flexible separately, so each may come from a different component.
 */
namespace Kelvar.Engine;

/// <summary>Gathers the opinions about an object's size.</summary>
internal static class Measuring
{
    private const int GivenSize = 0;

    public static LayoutSize Of(RectTransform place, Axis axis)
    {
        var (min, preferred, flexible) = (-1f, -1f, -1f);
        var (minBy, preferredBy, flexibleBy) = (-1, -1, -1);
        foreach (var component in place.GameObject.Components)
        {
            if (component is not ILayoutElement element || !component.Enabled)
            {
                continue;
            }

            var size = Ask(element, axis);
            Take(size.Min, element.LayoutPriority, ref min, ref minBy);
            Take(size.Preferred, element.LayoutPriority, ref preferred, ref preferredBy);
            Take(size.Flexible, element.LayoutPriority, ref flexible, ref flexibleBy);
        }

        // A size of its own counts like an opinion of priority 0, which only a higher priority
        // beats. At a width of 200, a component of priority 1 that prefers 120 and gives no
        // minimum yields 0 and 120, not 200.
        if (!place.IsSizedByContent(axis))
        {
            var own = axis == Axis.Horizontal ? place.Size.X : place.Size.Y;
            min = minBy > GivenSize ? min : preferredBy > GivenSize ? 0 : own;
            preferred = preferredBy > GivenSize ? preferred : own;
        }

        min = MathF.Max(min, 0);
        return new LayoutSize(min, MathF.Max(preferred, min), MathF.Max(flexible, 0));
    }

    private static LayoutSize Ask(ILayoutElement element, Axis axis)
    {
        if (axis == Axis.Horizontal)
        {
            element.CalculateLayoutInputHorizontal();
            return new LayoutSize(element.MinWidth, element.PreferredWidth, element.FlexibleWidth);
        }

        element.CalculateLayoutInputVertical();
        return new LayoutSize(element.MinHeight, element.PreferredHeight, element.FlexibleHeight);
    }

    private static void Take(float value, int priority, ref float best, ref int bestPriority)
    {
        // A negative value is no opinion. At equal priority the larger one wins.
        if (value >= 0 && (priority > bestPriority || (priority == bestPriority && value > best)))
        {
            (best, bestPriority) = (value, priority);
        }
    }
}
