using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Ombrel.Match3Engine;

namespace Kelvar;

/// <summary>A special tile that bursts, with a flame towards each neighbour. What is seen covers no tile that stays.</summary>
public sealed partial class BombTileMfx : Component
{
    [Authored] private BattleProjectilesLayer _layer;

    /// <summary>Ends at the edge of the board, and so does the cross in it.</summary>
    [Authored] private RectTransform _blasts;

    /// <summary>Where on the board the tile lies.</summary>
    private enum MfxPositioning
    {
        Middle,
        TopLeft,
        BottomLeft,
        BottomRight,
        TopRight,
        Left,
        Bottom,
        Right,
        Top,
    }

    /// <param name="impact">Called when the tiles shall go; the rest of the effect plays on.</param>
    public void PlayEffect(CellCoord position, TileColor color, Action impact)
    {
        var (element, origin) = (_layer.GetElement(color), _layer.GetCoordinatesPosition(position));
        foreach (var angle in GetAngles(GetPositioning(position)))
        {
            _layer.PlayBehindTiles(element.BombArm, origin, rotation: angle);
        }

        _layer.PlayBehindTiles(element.Bomb, origin, () =>
        {
            _layer.ShakeScreen(4);
            impact();
        }, parent: _blasts);
    }

    private static MfxPositioning GetPositioning(CellCoord position)
    {
        const int right = BattleSystem.GridWidth - 1;
        const int bottom = BattleSystem.GridHeight - 1;
        return (position.x, position.y) switch
        {
            (0, 0) => MfxPositioning.TopLeft,
            (0, bottom) => MfxPositioning.BottomLeft,
            (right, bottom) => MfxPositioning.BottomRight,
            (right, 0) => MfxPositioning.TopRight,
            (0, _) => MfxPositioning.Left,
            (_, bottom) => MfxPositioning.Bottom,
            (right, _) => MfxPositioning.Right,
            (_, 0) => MfxPositioning.Top,
            _ => MfxPositioning.Middle,
        };
    }

    /// <summary>Degrees from the right to where there is a neighbour.</summary>
    private static float[] GetAngles(MfxPositioning positioning) => positioning switch
    {
        MfxPositioning.TopLeft => [270, 0],
        MfxPositioning.BottomLeft => [0, 90],
        MfxPositioning.BottomRight => [90, 180],
        MfxPositioning.TopRight => [180, 270],
        MfxPositioning.Left => [270, 0, 90],
        MfxPositioning.Bottom => [0, 90, 180],
        MfxPositioning.Right => [90, 180, 270],
        MfxPositioning.Top => [180, 270, 0],
        _ => [0, 90, 180, 270],
    };
}
