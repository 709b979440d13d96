using Kelvar.Engine;

namespace Kelvar;

/// <summary>A round bar.</summary>
public sealed partial class RadialSlider : CustomSlider
{
    [Authored] private Picture _radialFill;
    [Authored] private GameObject? _sectionDelimiter;
    [Authored] private RectTransform? _sectionDelimiterParent;
    [Authored] private List<ColorSwap> _colors = [];

    private SectionMarks? _marks;
    private float _value;

    /// <summary>The stretches, for others that change at the same values.</summary>
    public IReadOnlyList<ColorSwap> Colors => _colors;

    public override void SetValue(float value, float maxValue) => _radialFill.FillAmount = _value = Share(value, maxValue);

    /// <summary>The value as a share of its maximum.</summary>
    public override float GetValue() => _value;

    public void SetColor(float normalizedValue) => ColorSwap.Apply(_colors, normalizedValue, _radialFill);

    /// <summary>Marks go round clockwise, the first one step after the given angle.</summary>
    public void SetDelimiters(int count, float angleBetween, float angle)
    {
        _marks ??= new SectionMarks(CreateDelimiter);
        _marks.Set(count, (mark, i) => mark.LocalEulerAngles = new(0, 0, -(angle + ((i + 1) * angleBetween))));
    }

    public void SetMaterial(Material? material) => _radialFill.Material = material;

    protected override void OnCreated() => ColorSwap.Sort(_colors);

    private RectTransform CreateDelimiter() => SectionMarks.Create(_sectionDelimiter!, _sectionDelimiterParent ?? _radialFill.Transform);
}
