using System.Collections;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>One value of a dragon, which counts up from what it was before, and by how much it has just grown.</summary>
public sealed partial class StatGainComponentBlock : ComponentBlockBase
{
    private const float CountUpSeconds = 0.8f;

    /// <summary>Until the popup stands still and the player has read what it was before.</summary>
    private static readonly WaitForSeconds BeforeCountUp = new(0.5f);

    [Authored] private TextComponentBlock _value;
    [Authored] private TextComponentBlock _added;

    private Routine? _countUp;

    /// <param name="added">None says nothing about a gain.</param>
    public void Show(int value, int? added)
    {
        var former = value - (added ?? 0);
        _added.Show(added == null ? "" : Numbers.Write($"(+{added})"));
        Show();
        _countUp?.Stop();
        _countUp = StartRoutine(CountUp(former, value));
    }

    public override void ResetState() => HideAndReset(_value, _added);

    private IEnumerator CountUp(int from, int to)
    {
        if (from != to)
        {
            _value.Show((object)from);
            yield return BeforeCountUp;
        }

        for (var time = 0f; time < CountUpSeconds && from != to; time += FrameTime.DeltaTime)
        {
            _value.Show((object)(int)MathF.Round(float.Lerp(from, to, Easing.Apply(Ease.Out, time / CountUpSeconds))));
            yield return null;
        }

        _value.Show((object)to);
    }
}
