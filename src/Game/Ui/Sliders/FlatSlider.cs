using Kelvar.Engine;

namespace Kelvar;

/// <summary>A straight bar with its numbers, a colour for each stretch, and marks between sections of equal worth.</summary>
public sealed partial class FlatSlider : CustomSlider
{
    [Authored] private Slider _slider;
    [Authored] private Graphic? _fill;
    [Authored] private Label? _amount;
    [Authored] private GameObject? _sectionDelimiter;
    [Authored] private RectTransform? _sectionDelimiterParent;

    /// <summary>What a section is worth; 0 shows no marks.</summary>
    [Authored] private float _sectionLength;

    [Authored] private List<ColorSwap> _colors = [];

    private SectionMarks? _marks;

    public override void SetValue(float value, float maxValue)
    {
        SetMaxValue(maxValue);
        _slider.Value = value;
        UpdateSlider();
    }

    public override float GetValue() => _slider.Value;

    public override void SetMaxValue(float maxValue)
    {
        base.SetMaxValue(maxValue);
        _slider.MaxValue = maxValue;
        UpdateSlider();
    }

    public void SetColor(float normalizedValue) => ColorSwap.Apply(_colors, normalizedValue, _fill);

    /// <summary>The marks stand one spacing apart, the first one spacing from the left.</summary>
    public void SetDelimiters(int count, float distanceBetween)
    {
        _marks ??= new SectionMarks(CreateDelimiter);
        _marks.Set(count, (mark, i) => mark.AnchoredPosition = new((i + 1) * distanceBetween, 0));
    }

    protected override void OnCreated() => ColorSwap.Sort(_colors);

    private void UpdateSlider()
    {
        _amount?.Text = Numbers.OutOf(_slider.Value, _slider.MaxValue);
        SetColor(Share(_slider.Value, _slider.MaxValue));
        if (_sectionDelimiter != null && _sectionLength > 0)
        {
            var sections = (int)MathF.Ceiling(_slider.MaxValue / _sectionLength);
            SetDelimiters(sections - 1, _slider.Transform.Size.X / Math.Max(sections, 1));
        }
    }

    private RectTransform CreateDelimiter() => SectionMarks.Create(_sectionDelimiter!, _sectionDelimiterParent ?? _slider.Transform);
}
