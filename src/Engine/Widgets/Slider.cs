using System.Numerics;

namespace Kelvar.Engine;

/// <summary>Shows a value between two ends, and lets the player drag it where it is interactable.</summary>
[Element("slider", typeof(Picture))]
public partial class Slider : Widget, IPotentialDragHandler, IDragHandler, IWheelHandler, IKeyHandler
{
    /// <summary>Turns of the wheel, or arrow keys, from one end to the other.</summary>
    private const int Steps = 20;

    private float _value;

    [Authored]
    public float MinValue { get; set => Change(ref field, value); }

    [Authored]
    public float MaxValue { get; set => Change(ref field, value); } = 1;

    /// <summary>Kept between the ends. Setting it from code reports a change too, inside the call.</summary>
    [Authored]
    public float Value
    {
        get => Math.Clamp(_value, MinValue, Math.Max(MinValue, MaxValue));
        set
        {
            var before = Value;
            SetSilently(value);
            if (Value != before)
            {
                Changed.Invoke(Value);
            }
        }
    }

    /// <summary>Only whole numbers can be chosen.</summary>
    [Authored]
    public bool WholeNumbers { get; set; }

    /// <summary>Grows from bottom to top instead of from left to right.</summary>
    [Authored]
    public bool Vertical { get; set; }

    /// <summary>Reaches from the start to the value.</summary>
    [Authored]
    public RectTransform? Fill { get; set; }

    /// <summary>Stands at the value.</summary>
    [Authored]
    public RectTransform? Handle { get; set; }

    [Authored]
    public WidgetEvent<float> Changed { get; } = new();

    /// <summary>The value as a share of the way; 0 when both ends are the same.</summary>
    public float NormalizedValue => MaxValue > MinValue ? (Value - MinValue) / (MaxValue - MinValue) : 0;

    /// <summary>It follows a finger that has left it.</summary>
    protected override bool HoldsOn => true;

    /// <summary>Shows a value that was not the player's choice: nobody is told.</summary>
    public void SetSilently(float value)
    {
        _value = value;
        Show();
    }

    public virtual void OnPotentialDrag(PointerEvent pointer) => OnDrag(pointer);

    public virtual void OnDrag(PointerEvent pointer)
    {
        if (Interactable)
        {
            var at = Transform.InverseTransformPoint(pointer.WorldPosition);
            var share = (new Vector2(at.X, at.Y) - Transform.Rect.Min) / Transform.Size;
            var value = MinValue + ((MaxValue - MinValue) * Math.Clamp(Vertical ? share.Y : share.X, 0, 1));
            Value = WholeNumbers ? MathF.Round(value) : value;
        }
    }

    public virtual bool OnWheel(PointerEvent pointer) => Step(pointer.Wheel.X + pointer.Wheel.Y);

    public virtual bool OnKey(Key key) => key switch
    {
        Key.Left or Key.Down => Step(-1),
        Key.Right or Key.Up => Step(1),
        Key.Home => Step(-Steps),
        Key.End => Step(Steps),
        _ => false,
    };

    private bool Step(float steps)
    {
        if (Interactable)
        {
            // Touch pads tell of a notch in many small steps, which are no whole numbers.
            Value += WholeNumbers ? MathF.CopySign(MathF.Ceiling(MathF.Abs(steps)), steps) : steps * (MaxValue - MinValue) / Steps;
        }

        return Interactable;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Show();
    }

    private void Change(ref float end, float value)
    {
        end = value;
        Show();
    }

    private void Show()
    {
        var at = NormalizedValue;
        if (Fill is not null)
        {
            Fill.AnchorMax = Vertical ? Fill.AnchorMax with { Y = at } : Fill.AnchorMax with { X = at };
        }

        if (Handle is not null)
        {
            Handle.AnchorMin = Vertical ? Handle.AnchorMin with { Y = at } : Handle.AnchorMin with { X = at };
            Handle.AnchorMax = Vertical ? Handle.AnchorMax with { Y = at } : Handle.AnchorMax with { X = at };
        }
    }
}
