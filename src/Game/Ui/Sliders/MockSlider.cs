namespace Kelvar;

/// <summary>Takes the place of a bar where there is none to see.</summary>
public sealed partial class MockSlider : CustomSlider
{
    public override void SetValue(float value, float maxValue)
    {
    }

    public override float GetValue() => 0;
}
