/*
 * Writes the common attributes of an object element straight into its GameObject and transform,
 * one attribute per call. Apply handles place and appearance and hands any other name to
 * ApplyLayout, whose false tells the caller that the attribute belongs to neither. Numbers are
 * read by the readers of AuthoredValues, called without a scope, so only readers that ignore
 * theirs may be used here.
 */
using System.Numerics;
using System.Xml.Linq;

namespace Kelvar.Engine;

/// <summary>The attributes that every object element has: where it stands and how large it is.</summary>
internal static class Placement
{
    /// <summary>
    /// Fractions of a rectangle: x runs from 0 at the left to 1 at the right, y from 0 at the
    /// bottom to 1 at the top. The names are matched with their exact case, and Anchor lists them
    /// in its fault.
    /// </summary>
    private static readonly Dictionary<string, Vector2> Points = new()
    {
        ["center"] = new(0.5f, 0.5f),
        ["top"] = new(0.5f, 1),
        ["bottom"] = new(0.5f, 0),
        ["left"] = new(0, 0.5f),
        ["right"] = new(1, 0.5f),
        ["top-left"] = new(0, 1),
        ["top-right"] = new(1, 1),
        ["bottom-left"] = new(0, 0),
        ["bottom-right"] = new(1, 0),
    };

    /// <summary>Applies the attribute; false when it is none of these.</summary>
    public static bool Apply(GameObject node, XAttribute source)
    {
        var place = node.Transform;
        switch (source.Name.LocalName)
        {
            case "active":
                // Compared with the exact text "true"; any other text means false.
                node.Active = source.Value == "true";
                return true;
            case "layer":
                node.Layer = RenderLayers.Of(source.Value);
                return true;
            case "at":
                // One number serves both directions, so "20" means (20, 20). The same holds for
                // the other attributes read by ReadPoint.
                place.AnchoredPosition = ReadPoint(source);
                return true;
            case "size":
                place.SizeDelta = ReadPoint(source);
                return true;
            case "pivot":
                // A name is tried first; other text must be one or two numbers.
                place.Pivot = Points.TryGetValue(source.Value, out var pivot) ? pivot : ReadPoint(source);
                return true;
            case "anchor":
                Anchor(place, source);
                return true;
            case "fill":
                Fill(place, source);
                return true;
            case "scale":
                // Depth keeps a scale of 1: "2" gives (2, 2, 1).
                place.LocalScale = new Vector3(ReadPoint(source), 1);
                return true;
            case "rotation":
                // A single number turns around z. It has to be picked out before ReadSpace, which
                // would make (90, 90, 0) of "90" instead of (0, 0, 90).
                place.LocalEulerAngles = AuthoredValues.Numbers(source) is [var angle] ? new Vector3(0, 0, angle) : ReadSpace(source);
                return true;
            case "position":
                // With one or two numbers z becomes 0.
                place.LocalPosition = ReadSpace(source);
                return true;
            default:
                return ApplyLayout(node, source);
        }
    }

    /// <summary>What rows, columns and grids ask of their children: pairs of width and height, -1 for "as the content likes".</summary>
    private static bool ApplyLayout(GameObject node, XAttribute source)
    {
        switch (source.Name.LocalName)
        {
            case "min":
                // Read before LayoutOf is called, so a faulty text throws before a LayoutElement
                // is added.
                var min = ReadPoint(source);
                (LayoutOf(node).MinWidth, LayoutOf(node).MinHeight) = (min.X, min.Y);
                return true;
            case "preferred":
                var preferred = ReadPoint(source);
                (LayoutOf(node).PreferredWidth, LayoutOf(node).PreferredHeight) = (preferred.X, preferred.Y);
                return true;
            case "flexible":
                var flexible = ReadPoint(source);
                (LayoutOf(node).FlexibleWidth, LayoutOf(node).FlexibleHeight) = (flexible.X, flexible.Y);
                return true;
            case "ignore-layout":
                // Even "false" gives the object a LayoutElement.
                LayoutOf(node).IgnoreLayout = source.Value == "true";
                return true;
            default:
                return false;
        }
    }

    /// <summary>
    /// The first layout attribute adds the component and later ones find the same one, so "min" and
    /// "preferred" on one element add up. Objects without such attributes get none from here.
    /// </summary>
    private static LayoutElement LayoutOf(GameObject node) => node.GetOrAddComponent<LayoutElement>();

    /// <summary>A named point pins the object there by its own matching point; numbers are the lower left and upper right anchors.</summary>
    private static void Anchor(RectTransform place, XAttribute source)
    {
        // Names come first, as they would fail as numbers. Two numbers put both anchors on one
        // point; four run left, bottom, right, top, which is not the order of the margins in Fill.
        if (Points.TryGetValue(source.Value, out var point))
        {
            place.PinTo(point);
            return;
        }

        (place.AnchorMin, place.AnchorMax) = AuthoredValues.Numbers(source) switch
        {
            [var x, var y] => (new Vector2(x, y), new Vector2(x, y)),
            [var left, var bottom, var right, var top] => (new Vector2(left, bottom), new Vector2(right, top)),
            _ => throw new TemplateFault(source, $"\"{source.Value}\" is none of {string.Join(", ", Points.Keys)}, nor two or four numbers."),
        };
    }

    /// <summary>Covers the parent but for a margin: one for all sides, one for each direction, or left, top, right and bottom.</summary>
    private static void Fill(RectTransform place, XAttribute source)
    {
        // Text that Insets cannot parse ends in a TemplateFault at this attribute.
        var margin = (Insets)AuthoredValues.Parsed<Insets>()(null!, source)!;
        // Comes before the offsets, so that nothing it sets can replace the margin.
        place.Stretch();
        place.OffsetMin = new Vector2(margin.Left, margin.Bottom);
        // Offsets count to the right and upwards, so the right and top margins are negated to
        // point inwards: a margin of 10 on all sides gives (10, 10) and (-10, -10).
        place.OffsetMax = new Vector2(-margin.Right, -margin.Top);
    }

    /// <summary>
    /// The reader returns a boxed Vector2, so the cast must name exactly that type.
    /// </summary>
    private static Vector2 ReadPoint(XAttribute source) => (Vector2)AuthoredValues.Vector2(null!, source)!;

    private static Vector3 ReadSpace(XAttribute source) => (Vector3)AuthoredValues.Vector3(null!, source)!;
}
