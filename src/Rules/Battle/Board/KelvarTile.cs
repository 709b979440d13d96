/*
 * Gives battle tiles their effects and derives from them whether a tile can move, match, be
 * removed or be tapped. A tile on the real board holds live effects and works its locks out from
 * them at each read; a copy for looking ahead holds no effects, only the locks it read when it was
 * made. Effects come in through GainEffect, AdoptEffect or the constructors that take a tile, and
 * leave through RemoveEffect, which each effect gets as a callback. Matched and
 * AdjacentTileMatched pass a match on to the effects by way of RunTrigger.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Ombrel.Match3Engine;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Match3;

/// <summary>
/// A tile whose effects decide what can be done with it. Copies for looking ahead know only what the effects forbid: nothing that
/// happens to a copy may reach the battle.
/// </summary>
public abstract class KelvarTile<TTile> : BaseTile<TTile>, IKelvarTile
    where TTile : KelvarTile<TTile>
{
    /// <summary>
    /// Null and empty differ: null makes Locks fall back to _copiedLocks, while a list emptied by
    /// RemoveEffect means that nothing is locked.
    /// </summary>
    private List<EffectLogic>? _activeEffects;
    private TileLocks _copiedLocks;

    protected KelvarTile(int uid, int typeIndex, TileType type)
        : base(uid, typeIndex, (int)type)
    {
    }

    protected KelvarTile(int uid, BaseTile fromTile)
        : base(uid, fromTile) => CopyEffects(fromTile);

    protected KelvarTile(int uid, BaseTile fromTile, TileType type)
        : base(uid, fromTile, (int)type) => CopyEffects(fromTile);

    public IReadOnlyList<EffectLogic> ActiveEffects => _activeEffects ?? (IReadOnlyList<EffectLogic>)[];

    /// <summary>
    /// Read afresh each time, so an effect that expires stops locking the tile without any notice
    /// to it.
    /// </summary>
    public TileLocks Locks => _activeEffects is null ? _copiedLocks : ReadLocks(_activeEffects);

    /// <summary>Effects that follow their tile move with it.</summary>
    public sealed override CellCoord Coordinates
    {
        get => base.Coordinates;
        set
        {
            base.Coordinates = value;
            if (_activeEffects is not null)
            {
                foreach (var effect in _activeEffects)
                {
                    effect.BoardRecipientCoordinates = value;
                }
            }
        }
    }

    public sealed override bool CanMove => !HasEffectBlocking(TileLocks.Move);

    public sealed override bool CanBeMatched => !HasEffectBlocking(TileLocks.Match);

    public sealed override bool RemovedWhenMatched => !HasEffectBlocking(TileLocks.Removal);

    /// <summary>
    /// Needs both a kind of tile that has an effect of its own and no Tap lock, so a locked special
    /// tile can't be set off by a tap.
    /// </summary>
    public sealed override bool TapToTrigger => HasEffect && !HasEffectBlocking(TileLocks.Tap);

    public BattleAction? GainEffect(EffectLogic effectData, out bool isEffectGainedSuccessfully)
    {
        // Takes the effect off first if it is here already, so that it is neither listed nor
        // registered twice. The coordinates and the callback are then in place before Cast runs,
        // which may already need them.
        RemoveEffect(effectData);
        effectData.InitializeBoardCoordinates(Coordinates);
        AdoptEffect(effectData);
        effectData.Model.Caster.Battle.BattleSystem.NoteChange();
        isEffectGainedSuccessfully = true;
        return effectData.Cast();
    }

    public void AdoptEffect(EffectLogic effect)
    {
        // Through this callback the effect leaves the list when it is done; RemoveEffect
        // unregisters it again.
        effect.EffectDoneFactory.Register(RemoveEffect);
        (_activeEffects ??= []).Add(effect);
    }

    public BattleAction? Matched(IKelvarTile tileMatched, bool isCascade, out bool haveEffectsActed) =>
        RunTrigger(tileMatched, isCascade ? TriggerType.Match : TriggerType.FirstMatch, out haveEffectsActed);

    public BattleAction? AdjacentTileMatched(IKelvarTile tileMatched, bool isCascade, out bool haveEffectsActed) =>
        RunTrigger(tileMatched, isCascade ? TriggerType.AdjacentMatch : TriggerType.FirstAdjacentMatch, out haveEffectsActed);

    protected sealed override void TakeOver(BaseTile tile)
    {
        // Must come before the base call: the Coordinates setter writes to every listed effect,
        // and Locks reads _copiedLocks only while the list is null.
        _activeEffects = null;
        base.TakeOver(tile);
        _copiedLocks = ((IKelvarTile)tile).Locks;
    }

    /// <summary>A copy for looking ahead, made of a blank tile of the same kind.</summary>
    protected TTile CopyTo(TTile blank)
    {
        blank.TakeOver(this);
        return blank;
    }

    /// <summary>A special tile takes copies of the effects on the tile that it is made from.</summary>
    private void CopyEffects(BaseTile fromTile)
    {
        // A source without effects may itself be a copy for looking ahead, so its locks are
        // carried over; otherwise a special tile made during a prediction would lose them.
        if (fromTile is not IKelvarTile { ActiveEffects: { Count: > 0 } effects })
        {
            _copiedLocks = (fromTile as IKelvarTile)?.Locks ?? TileLocks.None;
            return;
        }

        foreach (var effect in effects)
        {
            // The deep copy is registered with this tile, so its end leaves the old tile's list
            // alone.
            AdoptEffect(effect.DeepCopy());
        }
    }

    private BattleAction? RemoveEffect(EffectLogic effect)
    {
        // Does nothing for an effect that isn't listed, which lets GainEffect call it
        // unconditionally.
        if (_activeEffects is not null && _activeEffects.Remove(effect))
        {
            effect.EffectDoneFactory.Unregister(RemoveEffect);
            // Once set, the flag stays, even if effects without ReplaceGem are removed later.
            IsManuallyRemoved |= effect.Model.Data.ReplaceGem;
        }

        return null;
    }

    private BattleAction? RunTrigger(IKelvarTile affectedTile, TriggerType trigger, out bool haveEffectsActed)
    {
        haveEffectsActed = false;
        if (_activeEffects is not { Count: > 0 })
        {
            return null;
        }

        using var actions = ListPool.GetList<BattleAction>();
        // Works on a snapshot, because an effect that ends during OnTrigger calls RemoveEffect,
        // and changing a list while it is enumerated throws.
        using var effects = _activeEffects.ToPooledList();
        foreach (var effect in effects)
        {
            actions.AddIfNotNull(effect.OnTrigger(trigger, skipAgeCheck: false, out var hasActed));
            haveEffectsActed |= hasActed;
        }

        // Only a cascade match gets here with TriggerType.Match; the player's own move sends
        // FirstMatch, and neighbours send the adjacent kinds.
        if (trigger == TriggerType.Match && !haveEffectsActed && affectedTile.ActiveEffects.Count > 0)
        {
            _activeEffects.ForEach(static effect => effect.Orphan());
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    private bool HasEffectBlocking(TileLocks what) => (Locks & what) != 0;

    private static TileLocks ReadLocks(List<EffectLogic> effects)
    {
        var locks = TileLocks.None;
        foreach (var effect in effects)
        {
            // An expired effect forbids nothing, even while it is still listed.
            if (!effect.Model.Expired)
            {
                var info = effect.Model.Data;
                // The data say what is allowed, the locks what is not, so each false adds a flag.
                // Locks add up: one effect that stops moving and another that stops matching give
                // 1 | 2 = 3.
                locks |= (info.CanMove ? TileLocks.None : TileLocks.Move)
                    | (info.CanMatch ? TileLocks.None : TileLocks.Match)
                    | (info.IsRemovedAfterMatch ? TileLocks.None : TileLocks.Removal)
                    | (info.CanTap ? TileLocks.None : TileLocks.Tap);
            }
        }

        return locks;
    }
}
