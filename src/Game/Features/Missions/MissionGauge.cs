using System.Collections;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A bar with "so many of so many", which can fill up before the player's eyes.</summary>
public sealed partial class MissionGauge : Component
{
    [Authored] private Picture _fill;
    [Authored] private Label _text;

    /// <summary>How many fillings would fit into a second.</summary>
    [Authored] private float _fillSpeed;

    public Sprite? Art
    {
        get => _fill.Art;
        set => _fill.Art = value;
    }

    public void Show(int count, int total) => (_fill.FillAmount, _text.Text) = (Share(count, total), Numbers.OutOf(count, total));

    public IEnumerator FillTo(int count, int total)
    {
        var start = _fill.FillAmount;
        for (var progress = 0f; progress < 1; progress += FrameTime.DeltaTime * _fillSpeed)
        {
            _fill.FillAmount = float.Lerp(start, Share(count, total), Easing.Apply(Ease.Out, progress));
            yield return null;
        }

        Show(count, total);
    }

    private static float Share(int count, int total) => total > 0 ? Math.Clamp((float)count / total, 0, 1) : 1;
}
