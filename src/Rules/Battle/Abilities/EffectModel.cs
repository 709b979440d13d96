using Kelvar.Data;

namespace Kelvar.Battle;

/// <summary>
/// The data of one effect: its content, its caster and how much of it is used up. An ability keeps models as templates and places copies.
/// </summary>
public sealed class EffectModel
{
    private readonly List<IBehaviourModel> _behaviourModels;
    private readonly EffectContent _content;

    public EffectModel(EffectContent content, List<IBehaviourModel> behaviours, string abilityId, BattleDragonModel caster)
    {
        _content = content;
        Caster = caster;
        OriginalAbilityId = abilityId;
        _behaviourModels = behaviours;
    }

    /// <summary>How an effect came to its end.</summary>
    public enum ExpiryStatus
    {
        Unexpired = 0,
        AgeExpiration = 1,
        Disarmed = 2,
        Deleted = 3,
    }

    public ExpiryStatus ExpireState { get; set; }

    /// <summary>The content, shared by all copies and never written to.</summary>
    public AbilityEffectInfo Data => _content.Info;

    public List<IBehaviourModel> BehaviourModels => _behaviourModels;

    public BattleDragonModel Caster { get; set; }

    /// <summary>The ability rank to describe it by. A strength that was stolen is as great as the dragon that it came from had made it.</summary>
    public int DescribedRank => RankOfOrigin ?? Caster.AbilityRank;

    /// <summary>For a strength that was set before its caster had it.</summary>
    internal int? RankOfOrigin { get; set; }

    public int TurnCast { get; set; }

    /// <summary>The ability that the effect came from; empty for effects that the rules make themselves.</summary>
    public string OriginalAbilityId { get; }

    public int DurationRemoved { get; private set; }

    /// <summary>In turns; 0 is an effect that acts once.</summary>
    public int Duration => Data.Duration;

    public int NbTicksRemaining
    {
        get => Duration - DurationRemoved;
        set => DurationRemoved = Duration - value;
    }

    /// <summary>Turns since the cast.</summary>
    public int Age => Caster.Battle.BattleSystem.CurrentTurn - TurnCast;

    public bool Expired => ExpireState != ExpiryStatus.Unexpired || NbTicksRemaining < 1;

    /// <summary>It ran out; nobody disarmed or deleted it.</summary>
    public bool NaturalExpired => NbTicksRemaining < 1 || ExpireState == ExpiryStatus.AgeExpiration;

    public TriggerType Trigger => Data.ActivationTrigger;

    /// <summary>Names the look of an effect on the board: the id of its behaviours without their prefix.</summary>
    public string VfxId => Data.BehaviourInfoGuid is { Length: > 3 } guid ? guid[3..] : "";

    public int StepId => Data.StepId;

    /// <summary>Nothing in it wears it down.</summary>
    public bool IsInfinite => !_behaviourModels.Exists(model => model is EffectBehaviourModel effect && effect.LogicType.IsFinite());

    public bool DoesDamage => _behaviourModels.Exists(model => model is DragonBehaviourModel dragon && dragon.LogicType.DoesDamage());

    public float GetEffectMultiplier() => _content.Effect.At(Caster.AbilityRank);

    /// <summary>The multiplier as another dragon would have it.</summary>
    public float GetEffectMultiplier(BattleDragonModel owner) => _content.Effect.At(owner.AbilityRank);

    public float GetPowerMultiplier() => _content.Power.At(Caster.AbilityRank);

    /// <summary>What a behaviour multiplies its caster's strength by to do damage. Its own power goes before that of the effect.</summary>
    public float GetPowerOf(DragonBehaviourModel behaviour)
    {
        var power = behaviour.OwnPowerMultiplier is { } own ? own + _content.PowerModifier.At(Caster.AbilityRank) : GetPowerMultiplier();
        return power == 0 ? 1 : (float)power;
    }

    public float GetDrainMultiplier() => _content.Drain.At(Caster.AbilityRank);

    public float GetRevitalizeChance() => _content.RevitalizeChance.At(Caster.AbilityRank);

    public float GetRevitalizedHealthRatio() => _content.RevitalizedHealth.At(Caster.AbilityRank);

    public void RegisterTurnCast() => TurnCast = Caster.Battle.BattleSystem.CurrentTurn;

    public void Diminish(int decrementAmount)
    {
        DurationRemoved += decrementAmount;
        if (NaturalExpired)
        {
            ExpireState = ExpiryStatus.AgeExpiration;
        }
    }

    /// <summary>A copy that starts its life afresh, with its full duration.</summary>
    public EffectModel DeepCopy()
    {
        var behaviours = new List<IBehaviourModel>(_behaviourModels.Count);
        foreach (var model in _behaviourModels)
        {
            behaviours.Add(model.DeepCopy());
        }

        return CopyWith(behaviours, Caster);
    }

    /// <summary>The same effect with other behaviours and another caster, beginning now.</summary>
    public EffectModel CopyWith(List<IBehaviourModel> behaviours, BattleDragonModel caster)
    {
        var copy = new EffectModel(_content, behaviours, OriginalAbilityId, caster);
        copy.RegisterTurnCast();
        return copy;
    }
}
