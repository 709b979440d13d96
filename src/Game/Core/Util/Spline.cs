/*
 * Joins neighbouring nodes with curves and finds places, directions and colours along them, by
 * parameter or by length travelled. Changes flow one way: a node makes its curves sample
 * themselves again, and each curve makes the spline sum its Length and raise CurveChanged. Adding
 * or removing nodes through the methods here, or closing the path, rebuilds the curves. Whoever
 * edits the Nodes list directly has to call ReCreateCurves afterwards.
 */
using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A smooth way through a row of nodes. Its parameter is 0 at the first node and grows by 1 from each to the next.</summary>
public sealed partial class Spline : Component
{
    /// <summary>
    /// Curve i runs from node i to the node after it.
    /// </summary>
    private readonly List<CubicBezierCurve> _curves = [];

    /// <summary>Where the nodes stand at first.</summary>
    [Authored] private Vector2[] _points = [];

    [Authored] private bool _isClosed;

    /// <summary>
    /// Raised at each rebuild, closing and opening included, before Length is summed again.
    /// </summary>
    public event Action? NodeCountChanged;

    /// <summary>
    /// Raised once for each curve sampled again, so one change of an inner node raises it twice.
    /// </summary>
    public event Action? CurveChanged;

    public List<SplineNode> Nodes { get; } = [];

    public float Length { get; private set; }

    /// <summary>How far a node's handle reaches, as a share of the way from the node before it to the one after it.</summary>
    [Authored]
    public float ControlPointParameterForward { get; set; } = 0.1f;

    [Authored]
    public float ControlPointParameterUpward { get; set; }

    public bool IsClosed
    {
        get => _isClosed;
        set
        {
            _isClosed = value;
            ReCreateCurves();
        }
    }

    /// <summary>
    /// Also the number of curves and the end of the parameter: three nodes give 2 when open and 3
    /// when closed, where the last curve leads back to node 0.
    /// </summary>
    public int LastNodeIndex => _isClosed ? Nodes.Count : Nodes.Count - 1;

    public IReadOnlyList<CubicBezierCurve> GetCurves() => _curves;

    /// <summary>
    /// At the start of an open path a node is its own predecessor.
    /// </summary>
    public int GetPreviousNodeIndex(int i) => i >= 1 ? i - 1 : _isClosed ? Nodes.Count - 1 : 0;

    public int GetNextNodeIndex(int i) => i + 1 < Nodes.Count ? i + 1 : _isClosed ? 0 : i;

    public void AddNode(SplineNode node) => InsertNode(Nodes.Count, node);

    public void InsertNode(int index, SplineNode node)
    {
        Nodes.Insert(index, node);
        ReCreateCurves();
    }

    public void RemoveNode(SplineNode node)
    {
        // Checked before the search, so with two nodes it throws even for a node that isn't in the
        // list.
        if (Nodes.Count < 3)
        {
            throw new InvalidOperationException("Can't remove the node because a spline needs at least 2 Nodes.");
        }

        Nodes.Remove(node);
        ReCreateCurves();
    }

    public void ReCreateCurves()
    {
        // The nodes' events still hold the old curves, which would otherwise go on sampling and
        // reporting to this spline.
        _curves.ForEach(static curve => curve.Disconnect());
        _curves.Clear();
        for (var i = 0; i < LastNodeIndex; i++)
        {
            _curves.Add(new CubicBezierCurve(Nodes[i], Nodes[GetNextNodeIndex(i)]));
            // The curve has already sampled itself in its constructor, unheard, which is why the
            // update is called once after the loop.
            _curves[i].Changed += UpdateAfterCurveChanged;
        }

        NodeCountChanged?.Invoke();
        UpdateAfterCurveChanged();
    }

    /// <summary>The curve on which a value of the parameter lies.</summary>
    public int GetNodeIndexForTime(float t) => t >= 0 && t <= LastNodeIndex
        ? Math.Min((int)t, LastNodeIndex - 1)
        : throw new ArgumentException($"Time must be between 0 and last node index ({Nodes.Count - 1}). Given time was {t}.");

    /// <summary>
    /// With three nodes in an open path, 1.25 is curve 1 at 0.25, and the end, 2, is curve 1 at 1.
    /// </summary>
    public Vector3 GetLocationAlongSpline(float t) => _curves[GetNodeIndexForTime(t)].GetLocation(t - GetNodeIndexForTime(t));

    public Vector3 GetTangentAlongSpline(float t) => _curves[GetNodeIndexForTime(t)].GetTangent(t - GetNodeIndexForTime(t));

    public Color GetColorAlongSpline(float t)
    {
        var i = GetNodeIndexForTime(t);
        return Color.Lerp(Nodes[i].Color, Nodes[GetNextNodeIndex(i)].Color, t - i);
    }

    public Vector3 GetLocationAlongSplineAtDistance(float d) => GetSampleAtDistance(d).Location;

    public Vector3 GetTangentAlongSplineAtDistance(float d) => GetSampleAtDistance(d).Tangent;

    /// <summary>
    /// With neighbours at x 0 and 10 and a forward share of 0.1, the handle lies 1 beyond the node.
    /// At an open end the node stands in for its missing neighbour.
    /// </summary>
    public void SetNodeDirection(SplineNode current, SplineNode previous, SplineNode next) => current.SetDirection(
        current.Position + (ControlPointParameterForward * (next.Position - previous.Position)) + new Vector3(0, ControlPointParameterUpward, 0));

    protected override void OnCreated()
    {
        Nodes.AddRange(_points.Select(static point => new SplineNode(new Vector3(point, 0), default, Color.White)));
        // A handle depends on both neighbours, so all nodes must exist first. No curve listens
        // yet, so setting handles samples nothing.
        for (var i = 0; i < Nodes.Count; i++)
        {
            SetNodeDirection(Nodes[i], Nodes[GetPreviousNodeIndex(i)], Nodes[GetNextNodeIndex(i)]);
        }

        ReCreateCurves();
    }

    private void UpdateAfterCurveChanged()
    {
        Length = _curves.Sum(static curve => curve.Length);
        CurveChanged?.Invoke();
    }

    /// <summary>What rounding leaves over at the end belongs to the last curve.</summary>
    private CubicBezierCurve.CurveSample GetSampleAtDistance(float d)
    {
        // With curves 4 and 6 long, a distance of 7 is 3 into the second, while exactly 4 is still
        // the end of the first. Distances below 0 or past the end are clamped by the curve. At
        // least one curve is needed.
        var i = 0;
        for (; i < _curves.Count - 1 && d > _curves[i].Length; i++)
        {
            d -= _curves[i].Length;
        }

        return _curves[i].GetCurvePointAtDistance(d);
    }
}
