using Kelvar.Engine;

namespace Kelvar;

/// <summary>A ring whose colour tells how much is left, in sections of equal worth.</summary>
public sealed partial class StaminaSlider : CustomSlider
{
    /// <summary>Where the ring begins, clockwise from the right.</summary>
    private const float StartAngle = -90;

    [Authored] private Picture _radialFill;
    [Authored] private GameObject? _sectionDelimiter;
    [Authored] private RectTransform? _sectionDelimiterParent;
    [Authored] private float _sectionLength = 1;
    [Authored] private List<ColorSwap> _colors = [];

    private SectionMarks? _marks;
    private float _value;

    /// <summary>The maximum is kept too, as a change needs it later.</summary>
    public override void SetValue(float value, float maxValue)
    {
        (_value, MaxValue) = (value, maxValue);
        _radialFill.FillAmount = Share(value, maxValue);
        SetColor(Share(value, maxValue));
        if (_sectionDelimiter != null && _sectionLength > 0)
        {
            var sections = (int)MathF.Ceiling(maxValue / _sectionLength);
            SetDelimiters(sections - 1, 360f / Math.Max(sections, 1), StartAngle);
        }
    }

    public override float GetValue() => _value;

    public void SetColor(float normalizedValue) => ColorSwap.Apply(_colors, normalizedValue, _radialFill);

    /// <summary>Marks go round clockwise, the first one step after the given angle.</summary>
    public void SetDelimiters(int count, float angleBetween, float angle)
    {
        _marks ??= new SectionMarks(CreateDelimiter);
        _marks.Set(count, (mark, i) => mark.LocalEulerAngles = new(0, 0, -(angle + ((i + 1) * angleBetween))));
    }

    public RectTransform CreateDelimiter() => SectionMarks.Create(_sectionDelimiter!, _sectionDelimiterParent ?? _radialFill.Transform);

    protected override void OnCreated() => ColorSwap.Sort(_colors);
}
