using System.Collections;
using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;
using Ombrel.Match3Engine;

namespace Kelvar;

/// <summary>A special tile that charges itself and strikes all tiles of its colour.</summary>
public sealed partial class ColorMatchTileMfx : Component
{
    [Authored] private BattleProjectilesLayer _layer;
    [Authored] private ColorMatchLightning _lightningTemplate;

    public void Prepare() => _layer.Pools.Prepare(_lightningTemplate, 8);

    /// <param name="targets">The places of the matched tiles of the same colour.</param>
    /// <param name="impact">Called when the tiles shall go; the rest of the effect plays on.</param>
    public void PlayEffect(CellCoord position, TileColor color, List<Vector3> targets, Action impact) =>
        StartRoutine(Strike(_layer.GetElement(color), _layer.GetCoordinatesPosition(position), targets, impact));

    private IEnumerator Strike(ElementEffects element, Vector3 origin, List<Vector3> targets, Action impact)
    {
        var charged = new Cue();
        _layer.PlayBehindTiles(element.ColorMatch, origin, charged.Give);
        yield return charged;

        var struck = new Cue(0);
        foreach (var target in targets)
        {
            Action land = () => _layer.PlayBehindTiles(element.ColorMatchHit, target);
            _layer.SpawnBoardEffect(_lightningTemplate, origin, target, land + struck.Expect()).PlayEffect(element.Light);
        }

        yield return struck;
        _layer.ShakeScreen(3);
        impact();
    }
}
