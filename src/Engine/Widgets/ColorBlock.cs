namespace Kelvar.Engine;

/// <summary>The tints that a widget gives its graphic in each state.</summary>
public sealed partial class ColorBlock
{
    [Authored]
    public Color Normal { get; set; } = Color.White;

    [Authored]
    public Color Highlighted { get; set; } = Color.White;

    [Authored]
    public Color Pressed { get; set; } = new(0.8f, 0.8f, 0.8f);

    [Authored]
    public Color Selected { get; set; } = Color.White;

    [Authored]
    public Color Disabled { get; set; } = new(0.6f, 0.6f, 0.6f, 0.8f);

    [Authored]
    public float Multiplier { get; set; } = 1;

    /// <summary>Seconds of real time from one tint to the next.</summary>
    [Authored]
    public float FadeDuration { get; set; } = 0.1f;

    /// <summary>The tint of a state, without the multiplier.</summary>
    public Color Of(WidgetState state) => state switch
    {
        WidgetState.Highlighted => Highlighted,
        WidgetState.Pressed => Pressed,
        WidgetState.Selected => Selected,
        WidgetState.Disabled => Disabled,
        _ => Normal,
    };
}
