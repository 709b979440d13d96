using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Ombrel.Match3Engine;

namespace Kelvar;

/// <summary>A special tile that sweeps its row or its column.</summary>
public sealed partial class WholeLineTileMfx : Component
{
    /// <summary>Who has made a special gem must feel more of it than of two matches that fell into place by themselves.</summary>
    private const int Shake = 2;

    [Authored] private BattleProjectilesLayer _layer;

    /// <summary>Ends at the edge of the board, and so do the blasts in it.</summary>
    [Authored] private RectTransform _blasts;

    /// <summary>Where in its line the tile lies. From an end, the blast turns by a right angle for each step.</summary>
    private enum MfxPositioning
    {
        Left = 0,
        Bottom = 1,
        Right = 2,
        Top = 3,
        Center = 4,
    }

    /// <param name="impact">Called when the tiles shall go; the rest of the effect plays on.</param>
    public void PlayEffect(CellCoord position, bool vertical, TileColor color, Action impact)
    {
        var (element, origin) = (_layer.GetElement(color), _layer.GetCoordinatesPosition(position));
        var positioning = GetPositioning(position, vertical);
        float[] angles = positioning != MfxPositioning.Center ? [90 * (int)positioning] : vertical ? [90, 270] : [0, 180];
        foreach (var angle in angles)
        {
            _layer.PlayBehindTiles(element.LineArm, origin, rotation: angle, parent: _blasts);
        }

        _layer.PlayBehindTiles(element.Line, origin, impact);
        _layer.ShakeScreen(Shake);
    }

    private static MfxPositioning GetPositioning(CellCoord position, bool vertical) => (vertical, position.x, position.y) switch
    {
        (false, 0, _) => MfxPositioning.Left,
        (false, BattleSystem.GridWidth - 1, _) => MfxPositioning.Right,
        (true, _, 0) => MfxPositioning.Top,
        (true, _, BattleSystem.GridHeight - 1) => MfxPositioning.Bottom,
        _ => MfxPositioning.Center,
    };
}
