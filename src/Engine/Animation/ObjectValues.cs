/*
 * Resolves the part and property a track names into an AnimatedValue, a small wrapper that reads
 * and writes the live object as a Vector4. Animator makes one for its object and passes it to the
 * Timeline. FindValue looks up the part first and then picks a wrapper by property. What it has no
 * wrapper for goes to those components of the object that are IAnimated themselves, and null means
 * that none of them knows it either.
 */
using System.Numerics;

namespace Kelvar.Engine;

/// <summary>What tracks can move of an object and of those below it, which they name by the objects' names.</summary>
internal sealed class ObjectValues(GameObject root) : IAnimated
{
    public AnimatedValue? FindValue(string part, string property, IReadOnlyList<string> choices)
    {
        // An empty part is the root itself. A path gives null as soon as one of its names isn't
        // found.
        var place = part.Length == 0 ? root.Transform : Find(root.Transform, part);
        if (place is null)
        {
            // The name may be a part that a component of the root knows, so it is passed on whole.
            return FindOwn(root, part, property, choices);
        }

        // The order of the "opacity" arms matters: an existing group comes first, then a graphic
        // that draws, then a component's own value. Only when all fail is a CanvasGroup added, so
        // this lookup can change the object. "shift" takes the position at the time of the lookup
        // as its origin.
        return property switch
        {
            "place" => new Place(place, Vector2.Zero),
            "shift" => new Place(place, place.AnchoredPosition),
            "size" => new Size(place),
            "scale" => new Scale(place),
            "rotation" => new Rotation(place),
            "active" => new Switch(place.GameObject),
            "tint" when place.GetComponent<Graphic>() is { } graphic => new Tint(graphic),
            "opacity" when place.GetComponent<CanvasGroup>() is { } group => new GroupOpacity(group),
            "opacity" when place.GetComponent<Graphic>() is { } graphic and not NonDrawingGraphic => new Opacity(graphic),
            "opacity" => FindOwn(place.GameObject, "", property, choices) ?? new GroupOpacity(place.GameObject.AddComponent<CanvasGroup>()),
            _ => FindOwn(place.GameObject, "", property, choices),
        };
    }

    /// <summary>"arm/hand" is the hand below the arm.</summary>
    private static RectTransform? Find(RectTransform from, string path) =>
        path.Split('/').Aggregate((RectTransform?)from, static (place, name) => place?.Find(name));

    /// <summary>Components may have values of their own, such as a picture or a fill, and even parts.</summary>
    private static AnimatedValue? FindOwn(GameObject node, string part, string property, IReadOnlyList<string> choices) =>
        node.Components.OfType<IAnimated>().Select(own => own.FindValue(part, property, choices)).FirstOrDefault(value => value is not null);

    /// <summary>
    /// With an origin of (100, 20), writing (5, 0) puts the object at (105, 20), and reading gives
    /// (5, 0) again.
    /// </summary>
    private sealed class Place(RectTransform place, Vector2 origin) : AnimatedValue
    {
        public override Vector4 Value
        {
            get => new(place.AnchoredPosition - origin, 0, 0);
            set => place.AnchoredPosition = new Vector2(value.X, value.Y) + origin;
        }
    }

    private sealed class Size(RectTransform place) : AnimatedValue
    {
        public override Vector4 Value
        {
            get => new(place.SizeDelta, 0, 0);
            set => place.SizeDelta = new Vector2(value.X, value.Y);
        }
    }

    /// <summary>
    /// A track with a single number fills all components of its vector, so the key "2" scales both
    /// width and height.
    /// </summary>
    private sealed class Scale(RectTransform place) : AnimatedValue
    {
        public override Vector4 Value
        {
            get => new(place.LocalScale, 1);
            set => place.LocalScale = new Vector3(value.X, value.Y, 1);
        }
    }

    private sealed class Rotation(RectTransform place) : AnimatedValue
    {
        public override Vector4 Value
        {
            get => new(place.LocalEulerAngles.Z);
            set => place.LocalEulerAngles = new Vector3(0, 0, value.X);
        }
    }

    /// <summary>
    /// A value that runs from 0 to 1 switches the object on at one half.
    /// </summary>
    private sealed class Switch(GameObject node) : AnimatedValue
    {
        public override Vector4 Value
        {
            get => new(node.Active ? 1 : 0);
            set => node.Active = value.X >= 0.5f;
        }
    }

    /// <summary>
    /// Writes alpha too, so it and Opacity overwrite each other's alpha on the same graphic.
    /// </summary>
    private sealed class Tint(Graphic graphic) : AnimatedValue
    {
        public override Vector4 Value
        {
            get => new(graphic.Color.R, graphic.Color.G, graphic.Color.B, graphic.Color.A);
            set => graphic.Color = new Color(value.X, value.Y, value.Z, value.W);
        }
    }

    private sealed class Opacity(Graphic graphic) : AnimatedValue
    {
        public override Vector4 Value
        {
            get => new(graphic.Color.A);
            set => graphic.Color = graphic.Color.WithAlpha(value.X);
        }
    }

    private sealed class GroupOpacity(CanvasGroup group) : AnimatedValue
    {
        public override Vector4 Value
        {
            get => new(group.Alpha);
            set => group.Alpha = value.X;
        }
    }
}
