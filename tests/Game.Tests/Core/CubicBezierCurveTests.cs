/*
 * Checks that a curve between two spline nodes finds points by the distance travelled, and that it
 * follows its nodes when they move. Nodes and handles start out on the X axis, so the curve is a
 * straight line of length 3 and distance equals X. Distances outside 0 to 3 end at the nearer
 * node.
 */
using System.Numerics;
using Kelvar.Engine;

namespace Kelvar.Game.Tests.Core;

public sealed class CubicBezierCurveTests
{
    private readonly SplineNode _start = Node(0, 1);
    private readonly SplineNode _end = Node(3, 4);

    [Theory]
    [InlineData(-5f, 0f)]
    [InlineData(1.5f, 1.5f)]
    [InlineData(9f, 3f)]
    public void A_place_is_found_by_the_length_travelled(float distance, float x)
    {
        var point = new CubicBezierCurve(_start, _end).GetCurvePointAtDistance(distance);

        Assert.Equal(x, point.Location.X, 4);
        Assert.Equal(Vector3.UnitX, point.Tangent);
    }

    [Fact]
    public void Moving_a_node_measures_the_curve_again_unless_it_was_exchanged()
    {
        var curve = new CubicBezierCurve(_start, _end);
        var changes = 0;
        curve.Changed += () => changes++;

        _end.SetPosition(new Vector3(3, 4, 0));
        _end.SetPosition(new Vector3(3, 4, 0));
        // The second call sets the same position and is not reported.
        Assert.Equal(1, changes);
        // The straight way from (0, 0) to (3, 4) is 5, and a bent curve has to be longer.
        Assert.True(curve.Length > 5f);

        curve.ConnectEnd(Node(6, 7));
        _end.SetPosition(Vector3.Zero);
        // The exchange of the end node is the second change. Moving the old node afterwards adds
        // none, and the length stays 6.
        Assert.Equal(2, changes);
        Assert.Equal(6f, curve.Length, 4);
    }

    private static SplineNode Node(float x, float handle) => new(new Vector3(x, 0, 0), new Vector3(handle, 0, 0), Color.White);
}
