using System.Numerics;
using Kelvar.Engine;

namespace Kelvar.Desktop.Gallery;

/// <summary>The paper of a gallery page. Places are in stage units from the upper left corner, y downward, and name middles.</summary>
internal sealed class Sheet(RectTransform root)
{
    private const float LineWidth = 1000;
    private static readonly Vector2 UpperLeft = new(0, 1);

    public RectTransform Root { get; } = root;

    /// <summary>An empty object of that size with its middle there.</summary>
    public RectTransform Place(string name, float x, float y, float width, float height)
    {
        var node = new GameObject(name, Root).Transform;
        node.AnchorMin = node.AnchorMax = UpperLeft;
        node.SizeDelta = new Vector2(width, height);
        node.AnchoredPosition = new Vector2(x, -y);
        return node;
    }

    /// <summary>A picture in the given size, or in its own.</summary>
    public Picture Picture(string art, float x, float y, float width = 0, float height = 0)
    {
        var sprite = Sprites.Get(art);
        var size = width > 0 ? new Vector2(width, height > 0 ? height : width * sprite.Size.Y / sprite.Size.X) : sprite.Size;
        var picture = Place(art, x, y, size.X, size.Y).GameObject.AddComponent<Picture>();
        picture.Art = sprite;
        return picture;
    }

    /// <summary>A copy of a template with its middle there.</summary>
    public T Use<T>(string template, float x, float y) where T : Component
    {
        var made = Templates.Get<T>(template).Instantiate(Root, active: true);
        made.Transform.AnchorMin = made.Transform.AnchorMax = UpperLeft;
        made.Transform.AnchoredPosition = new Vector2(x, -y);
        return made;
    }

    public Label Label(string text, string style, float x, float y, float width = 0, float height = 0)
    {
        var label = Place("label", x, y, width, height).GameObject.AddComponent<Label>();
        label.Style = style;
        label.Text = text;
        return label;
    }

    /// <summary>A line of text that begins there.</summary>
    public Label Line(string text, string style, float left, float y)
    {
        var label = Label(text, style, left + (LineWidth / 2), y, LineWidth, 60);
        label.Align = TextAlign.Left;
        return label;
    }

    /// <summary>A pale card with a heading, which groups what belongs together. Its place is that of its upper left corner.</summary>
    public void Card(string title, float left, float top, float width, float height)
    {
        Picture("ui/card", left + (width / 2), top + (height / 2), width, height);
        Line(title, "heading", left + 28, top + 46);
    }
}
