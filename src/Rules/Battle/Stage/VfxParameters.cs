using Kelvar.Data;
using Ombrel.Match3Engine;

namespace Kelvar.Battle;

/// <summary>An ability to be shown: who casts it, and what to call when it reaches each target and when it ends.</summary>
public abstract record VfxParameters(BattleDragonModel Caster, Action<int> TargetCallback, Action EndCallback);

/// <summary>An ability that reaches dragons. The behaviours are those that go on working on them.</summary>
public sealed record DragonVfxParameters(
    BattleDragonModel Caster,
    IReadOnlyList<BattleDragonModel> Targets,
    IReadOnlyList<DragonBehaviourLogic> EffectsOverTime,
    Action<int> TargetCallback,
    Action EndCallback) : VfxParameters(Caster, TargetCallback, EndCallback);

/// <summary>An ability that reaches cells of the board.</summary>
public sealed record BoardVfxParameters(
    BattleDragonModel Caster, IReadOnlyList<CellCoord> Targets, Action<int> TargetCallback, Action EndCallback)
    : VfxParameters(Caster, TargetCallback, EndCallback);

/// <summary>An effect that comes to the board, with its cell and the tile in it at that moment.</summary>
public sealed record BoardEffectArrival(EffectLogic Effect)
{
    public CellCoord Cell { get; } = Effect.BoardRecipientCoordinates;

    /// <summary>The tile that it goes along with; none when it stays in its cell.</summary>
    public int? TileUid { get; } = Effect.TracksTile ? Effect.Model.Caster.Battle.Board.TileGrid[Effect.BoardRecipientCoordinates]?.Uid : null;
}

/// <summary>The visual effect of a behaviour on a dragon: its background, or one of its own pictures.</summary>
public readonly record struct BehaviourVfx(DragonBehaviourType Type, bool IsBackground, int TemplateIndex);
