using Ombrel.Match3Engine;

namespace Kelvar.Battle;

/// <summary>The battlefield as one side sees it.</summary>
public readonly record struct BattleEnvironmentParameters(
    List<BattleDragonModel> Enemies, List<BattleDragonModel> Allies, BattleDragonModel? FocusedDragon, TileGrid Grid);
