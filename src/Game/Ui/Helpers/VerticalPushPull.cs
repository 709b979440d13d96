using Kelvar.Engine;

namespace Kelvar;

/// <summary>Goes up and down with a driver, but not beyond two limits.</summary>
public sealed partial class VerticalPushPull : Component
{
    [Authored] private RectTransform _driver;
    [Authored] private RectTransform _upperLimit;
    [Authored] private RectTransform _lowerLimit;

    protected override void OnLaidOut()
    {
        var height = Math.Max(Math.Min(_driver.Position.Y, _upperLimit.Position.Y), _lowerLimit.Position.Y);
        Transform.Position = Transform.Position with { Y = height };
    }
}
