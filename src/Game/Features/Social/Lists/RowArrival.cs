using System.Numerics;
using Kelvar.Engine;

namespace Social;

/// <summary>Lets the row of a list slide up into its place and fade in, a moment after the row above it.</summary>
public sealed partial class RowArrival : Component
{
    private const float Seconds = 0.18f;
    private const float SecondsBetweenRows = 0.03f;
    private const float Way = 24;

    /// <summary>Rows further down come together with this one, also in a list that opens in its middle.</summary>
    private const int LastInTurn = 12;

    private float _time;

    /// <param name="place">Of the row in its list, from the top.</param>
    /// <param name="elapsed">Seconds since the list came. A row that is shown anew meanwhile goes on where it was.</param>
    public static void Play(Component row, int place, double elapsed)
    {
        var time = (float)elapsed - (Math.Min(place, LastInTurn) * SecondsBetweenRows);
        if (time < Seconds)
        {
            var arrival = row.GetComponent<RowArrival>() ?? row.GameObject.AddComponent<RowArrival>();
            (arrival._time, arrival.Enabled) = (time, true);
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
        Transform.Parent!.ContentShift = new Vector2(0, -Way * left * left);
    }
}
