using System.Numerics;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// Lets the row of a list slide up into its place and fade in, a moment after the row above it. On a screen that is gliding in itself the rows
/// are there at once, or it would look half empty on its way.
/// </summary>
public sealed partial class RowArrival : Component
{
    private const float Seconds = 0.18f;
    private const float SecondsBetweenRows = 0.03f;
    private const float Way = 24;

    /// <summary>Rows further down come together with this one, also in a list that opens in its middle.</summary>
    private const int LastInTurn = 12;

    private RectTransform _frame = null!;
    private float _time;

    /// <param name="part">The row, or one of the things that stand in it.</param>
    /// <param name="frame">Its content is shifted: what holds the part, or the part itself if it draws nothing but its content.</param>
    /// <param name="row">From the top of the list.</param>
    /// <param name="elapsed">Seconds since the list came. A part that is shown anew meanwhile goes on where it was.</param>
    public static void Play(Component part, RectTransform frame, int row, double elapsed)
    {
        var time = (float)elapsed - (Math.Min(row, LastInTurn) * SecondsBetweenRows);
        var comesWithScreen = ApplicationFacade.GetModel<KelvarNavigationModel>().ScreenFade is { Glides: true };
        if (time < Seconds && !comesWithScreen)
        {
            var arrival = part.GetComponent<RowArrival>() ?? part.GameObject.AddComponent<RowArrival>();
            arrival._frame = frame;
            arrival._time = time;
            arrival.Enabled = true;
            arrival.Move();
        }
    }

    protected override void OnFrame()
    {
        _time += FrameTime.DeltaTime;
        Move();
        Enabled = _time < Seconds;
    }

    protected override void OnDisabled()
    {
        _time = Seconds;
        Move();
    }

    private void Move()
    {
        var left = 1 - Math.Clamp(_time / Seconds, 0, 1);
        (GetComponent<CanvasGroup>() ?? GameObject.AddComponent<CanvasGroup>()).Alpha = 1 - left;
        _frame.ContentShift = new Vector2(0, -Way * left * left);
    }
}
