/*
 * Checks a Spline through three nodes at x = 0, 3 and 6, and the rotation that CubicBezierCurve
 * makes from a tangent. Each node's direction lies one unit ahead on the x axis, so the way is
 * straight and its places and lengths can be worked out by hand.
 */
using System.Numerics;
using Kelvar.Engine;

namespace Kelvar.Game.Tests.Exploration;

public sealed class SplineTests : IDisposable
{
    private readonly TestStage _stage = new();
    private readonly Spline _spline = new GameObject("way").AddComponent<Spline>();

    public SplineTests()
    {
        foreach (var (x, color) in new[] { (0, new Color(1, 0, 0)), (3, new Color(0, 0, 1)), (6, Color.White) })
        {
            _spline.AddNode(new SplineNode(new Vector3(x, 0, 0), new Vector3(x + 1, 0, 0), color));
        }
    }

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void Places_are_found_by_parameter_and_by_distance_up_to_the_very_end()
    {
        // The whole part picks the curve and the rest the place on it: 1.5 is halfway from 3 to 6.
        // Past 2 the parameter throws, while a distance past the length ends at the last node.
        Assert.Equal(4.5f, _spline.GetLocationAlongSpline(1.5f).X, 0.001f);
        Assert.Equal(6, _spline.GetLocationAlongSpline(2).X, 0.001f);
        Assert.Throws<ArgumentException>(() => _spline.GetLocationAlongSpline(2.0001f));
        Assert.Equal(4, _spline.GetLocationAlongSplineAtDistance(4).X, 0.001f);
        Assert.Equal(6, _spline.GetLocationAlongSplineAtDistance(99).X, 0.001f);
        Assert.Equal(new Color(0.75f, 0, 0.25f), _spline.GetColorAlongSpline(0.25f));
    }

    [Fact]
    public void It_follows_its_nodes_and_forgets_one_that_was_removed()
    {
        var middle = _spline.Nodes[1];
        _spline.RemoveNode(middle);
        // If the spline still listened to the removed node, this move would change its length.
        middle.SetPosition(new Vector3(50, 50, 0));
        Assert.Equal(6, _spline.Length, 0.001f);

        _spline.Nodes[1].SetPosition(new Vector3(7, 0, 0));
        Assert.Equal(7, _spline.Length, 0.001f);
        // Two nodes are left, and a spline gives up neither of them.
        Assert.Throws<InvalidOperationException>(() => _spline.RemoveNode(_spline.Nodes[0]));
    }

    [Theory]
    [InlineData(0, 0, 1)]
    [InlineData(1, 0, 0)]
    [InlineData(0.6f, 0.8f, 0)]
    [InlineData(0, -1, 0)]
    public void A_rotation_looks_along_its_tangent(float x, float y, float z)
    {
        var tangent = new Vector3(x, y, z);
        var rotation = CubicBezierCurve.GetRotationFromTangent(tangent);

        Assert.Equal(0, Vector3.Distance(tangent, Vector3.Transform(Vector3.UnitZ, rotation)), 0.001f);
        // Up may lie flat, as for a tangent straight down, but must not turn over.
        Assert.True(Vector3.Transform(Vector3.UnitY, rotation).Y > -0.001f);
    }
}
