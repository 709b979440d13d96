/*
 * Checks one object, already filled from its element, and yields a sentence for each slip it
 * finds. FindFaults compares place, size, scale, letters and button with fixed limits, with
 * DistanceFrom measuring the gap to the parent and IsInView looking for someone who could hear a
 * tap. It only reads the objects, and being an iterator it checks nothing until the caller runs
 * through the result.
 */
using System.Numerics;
using System.Xml.Linq;

namespace Kelvar.Engine;

/// <summary>Finds objects that no player can see or use: slips in numbers, and buttons that do nothing.</summary>
internal static class OutOfReach
{
    /// <summary>Stage units beyond the edge of what an object stands in.</summary>
    private const float Farthest = 600;

    /// <summary>The side of what has no size and only groups others.</summary>
    private const float Point = 10;

    /// <summary>
    /// These limits themselves still pass: a scale of 5, letters of 10 units and a button side of
    /// 20 are not reported.
    /// </summary>
    private const float LargestScale = 5;
    private const float SmallestLetters = 10;
    private const float SmallestButton = 20;

    public static IEnumerable<string> FindFaults(GameObject node, XElement element)
    {
        var place = node.Transform;
        // Under a parent with a Group, the place and size checks that need this are skipped, as
        // they are for a "change" element.
        var isFree = place.Parent is RectTransform { Group: null } && element.Name.LocalName != "change";
        if (isFree && DistanceFrom((RectTransform)place.Parent!, place) is > Farthest and var distance)
        {
            yield return $"It lies {distance:0} units outside of what it stands in, where nobody sees it. Check \"at\".";
        }

        // Anchors that differ on either axis skip this check, because there a negative size can be
        // meant.
        if (place.AnchorMin == place.AnchorMax && Math.Min(place.SizeDelta.X, place.SizeDelta.Y) < 0)
        {
            yield return $"Nothing is {place.SizeDelta.X} by {place.SizeDelta.Y} units large. Only what fills its parent can have a size below 0.";
        }

        // A scale of 12 is reported with the question whether 1.2 is meant.
        if (place.LocalScale.X > LargestScale)
        {
            yield return $"At a scale of {place.LocalScale.X} it would cover everything. Is {place.LocalScale.X / 10} meant?";
        }

        if (node.GetComponent<Label>() is { FontSize: > 0 and < SmallestLetters and var size })
        {
            yield return $"Nobody can read letters of {size} units.";
        }

        if (node.GetComponent<Button>() is { } button)
        {
            // The smaller side decides: 100 by 15 is reported.
            if (isFree && place.Group is null && (Math.Min(place.Size.X, place.Size.Y) < SmallestButton))
            {
                yield return $"Nobody can tap a button of {place.Size.X} by {place.Size.Y} units. Give it a size.";
            }

            if (element is { Name.LocalName: "use" or "button" } && element.Attribute("id") is null && !button.Click.HasListeners && IsInView(place))
            {
                yield return "Nothing happens when this button is tapped. Give it a \"click\", or an id by which a component finds it.";
            }
        }
    }

    /// <summary>Whether a component of the game stands around it, which could hear a tap. Mere pictures of buttons have none.</summary>
    private static bool IsInView(Transform place)
    {
        // Starts at the parent, so components on the button's own object do not count.
        for (var around = place.Parent; around is not null; around = around.Parent)
        {
            if (around.GameObject.Components.Any(static component => component.GetType().Assembly != typeof(OutOfReach).Assembly))
            {
                return true;
            }
        }

        return false;
    }

    private static float DistanceFrom(RectTransform parent, RectTransform place)
    {
        var (middle, scale) = (new Vector2(place.LocalPosition.X, place.LocalPosition.Y), new Vector2(place.LocalScale.X, place.LocalScale.Y));
        // Scales the corners around the place's position in its parent. A negative scale swaps
        // them, which is why the next step sorts them again.
        var (one, other) = (middle + (place.Rect.Min * scale), middle + (place.Rect.Max * scale));
        var (min, max) = (Vector2.Min(one, other), Vector2.Max(one, other));
        // Positive only where the two lie apart. With a parent from -500 to 500 and an object from
        // 1150 to 1250, the gap is 650, which is over the limit.
        var gap = Vector2.Max(min - parent.Rect.Max, parent.Rect.Min - max);
        // An axis on which the parent is 10 units or smaller counts as 0, so children of a mere
        // group are not measured against its edge.
        return Math.Max(parent.Size.X > Point ? gap.X : 0, parent.Size.Y > Point ? gap.Y : 0);
    }
}
