using System.Numerics;

namespace Kelvar.Engine;

/// <summary>
/// How the colours of a graphic are changed while it is drawn. Materials of the content are shared:
/// code that changes values does so on a <see cref="Copy"/>.
/// </summary>
public sealed class Material(string name)
{
    /// <summary>1 keeps the colours, 0 leaves greys.</summary>
    public const string Saturation = "_Saturation";

    /// <summary>1 keeps the light, 0 is black.</summary>
    public const string Brightness = "_Brightness";

    /// <summary>How far everything turns into one colour, <see cref="FlashColor"/>.</summary>
    public const string Flash = "_Flash";

    public const string FlashColor = "_FlashColor";

    /// <summary>Multiplies the colours, like the graphic's own.</summary>
    public const string Tint = "_Tint";

    /// <summary>1 adds the graphic to what lies behind, like light.</summary>
    public const string Additive = "_Additive";

    /// <summary>1 for a drawing without edges, such as a glow. It is enlarged without smoothing, which is much quicker.</summary>
    public const string Soft = "_Soft";

    /// <summary>The graphic's own drawing, or that of a mesh. Moved by an offset, it repeats.</summary>
    public const string MainTexture = "_MainTex";

    private readonly Dictionary<string, (Sprite? Art, Vector2 Offset)> _textures = [];
    private readonly Dictionary<string, float> _numbers = [];
    private readonly Dictionary<string, Color> _colors = [];

    public string Name { get; } = name;

    /// <summary>Counts the changes.</summary>
    internal int Version { get; private set; }

    internal bool Adds => GetFloat(Additive) > 0.5f;

    internal bool IsSoft => GetFloat(Soft) > 0.5f;

    public bool Has(string property) => _numbers.ContainsKey(property) || _colors.ContainsKey(property) || _textures.ContainsKey(property);

    public float GetFloat(string property, float absent = 0) => _numbers.GetValueOrDefault(property, absent);

    public void SetFloat(string property, float value)
    {
        if (!_numbers.TryGetValue(property, out var old) || old != value)
        {
            _numbers[property] = value;
            Version++;
        }
    }

    public Color GetColor(string property) => _colors.GetValueOrDefault(property, Color.White);

    public void SetColor(string property, Color value)
    {
        _colors[property] = value;
        Version++;
    }

    public Sprite? GetTexture(string property) => _textures.GetValueOrDefault(property).Art;

    public void SetTexture(string property, Sprite? art) => _textures[property] = (art, GetTextureOffset(property));

    /// <summary>In widths and heights of the drawing. As it grows, the drawing moves to the left and down.</summary>
    public Vector2 GetTextureOffset(string property) => _textures.GetValueOrDefault(property).Offset;

    public void SetTextureOffset(string property, Vector2 offset) => _textures[property] = (GetTexture(property), offset);

    public Material Copy()
    {
        var copy = new Material(Name);
        foreach (var (property, value) in _numbers)
        {
            copy.SetFloat(property, value);
        }

        foreach (var (property, value) in _colors)
        {
            copy.SetColor(property, value);
        }

        foreach (var (property, value) in _textures)
        {
            copy._textures[property] = value;
        }

        return copy;
    }
}
