using System.Collections;
using System.Numerics;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Ombrel.Match3Engine;

namespace Kelvar;

/// <summary>Shows special tiles going off: a beam along the row or column, a blast at the neighbours, or bolts to a whole colour.</summary>
public sealed partial class SpecialTileEffects : Component
{
    /// <summary>The four ways from a cell, with the degrees that turn an arm from the right to them.</summary>
    private static readonly (int X, int Y, float Angle)[] Ways = [(1, 0, 0), (0, -1, 90), (-1, 0, 180), (0, 1, 270)];

    [Authored] private GridView _gridView;
    [Authored] private BattleProjectilesLayer _layer;

    /// <summary>Ends at the edge of the board, and so do the beams in it.</summary>
    [Authored] private RectTransform _beams;
    [Authored] private ColorMatchLightning _lightningTemplate;

    public void Prepare() => _layer.Pools.Prepare(_lightningTemplate, 8);

    /// <param name="targets">The places of the matched tiles of the same colour.</param>
    /// <param name="impact">Called when the tiles shall go; the rest of the effect plays on.</param>
    public void PlayEffect(TileType type, TileColor color, CellCoord cell, List<Vector3> targets, Action impact)
    {
        var element = _layer.GetElement(color);
        var origin = _gridView.GetTilePosition(cell);
        BattleSounds.Play(AudioEvents.Battle.GetTapSpecial(type));
        if (type == TileType.Color)
        {
            StartRoutine(PlayColorMatch(element, origin, targets, impact));
            return;
        }

        var isBomb = type == TileType.Bomb;
        foreach (var (x, y, angle) in Ways)
        {
            var hasCells = cell.x + x is >= 0 and < BattleSystem.GridWidth && cell.y + y is >= 0 and < BattleSystem.GridHeight;
            if (hasCells && (isBomb || (type == TileType.Row) == (y == 0)))
            {
                Play(isBomb ? element.BombArm : element.LineArm, origin, rotation: angle, parent: isBomb ? null : _beams);
            }
        }

        Play(isBomb ? element.Bomb : element.Line, origin, impact);
        _layer.ShakeScreen(isBomb ? 3 : 1);
    }

    private IEnumerator PlayColorMatch(ElementEffects element, Vector3 origin, List<Vector3> targets, Action impact)
    {
        var charged = new Cue();
        Play(element.ColorMatch, origin, charged.Give);
        yield return charged;

        var struck = new Cue(0);
        foreach (var target in targets)
        {
            Action land = () => Play(element.ColorMatchHit, target);
            _layer.Play(_lightningTemplate, origin, land + struck.Expect()).Aim(target, element.Light);
        }

        yield return struck;
        _layer.ShakeScreen(3);
        impact();
    }

    private void Play(AnimatedEffectView template, Vector3 position, Action? startNext = null, float rotation = 0, Transform? parent = null) =>
        _layer.Play(template, position, startNext, rotation: rotation, parent: parent).SetBackLayer(BattleLayer.BehindTiles);
}
