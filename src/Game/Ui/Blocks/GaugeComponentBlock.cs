/*
 * Lights the first segments of a row by switching their objects on and the others off; a colour
 * goes to lit and unlit ones alike.
 */
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A row of segments of which the first ones are lit.</summary>
public sealed partial class GaugeComponentBlock : ComponentBlockBase
{
    [Authored] private List<Graphic> _fills = [];

    public void SetFill(int count)
    {
        for (var i = 0; i < _fills.Count; i++)
        {
            // Of 5 segments, a count of 3 lights 0 to 2; 0 or less lights none.
            _fills[i].GameObject.Active = i < count;
        }
    }

    public void SetColor(Color color) => _fills.ForEach(fill => fill.Color = color);

    public void ShowWithFill(int count)
    {
        SetFill(count);
        Show();
    }

    public void ShowWithFillColor(int count, Color color)
    {
        SetColor(color);
        ShowWithFill(count);
    }

    public override void ResetState() => SetFill(0);
}
