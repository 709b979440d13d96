using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Social;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>What makes the odds of breeding better for now, the boost and the live events, and where the breeding screen stands.</summary>
public sealed class BreedingModel : IModel
{
    private const string ProposedKey = "Proposed parents";

    /// <summary>Over <see cref="BreederyState"/>; none before the screen was made.</summary>
    public StateMachine? BreedingStateMachine { get; set; }

    /// <summary>The spot as it was when the session dropped, with a pair that the server doesn't know of.</summary>
    public PlayerBreedSpotData? CachedSpot { get; set; }

    /// <summary>
    /// The parents that the village has spoken of, and the kind of their young. They wait on the spot whenever the player comes, until one of them has
    /// bred. That outlasts a restart, as the village speaks of them only once.
    /// </summary>
    public List<string> Proposed
    {
        get => SocialManager.Services.GetPreference<List<string>>(ProposedKey) ?? [];
        set => SocialManager.Services.SetPreference(ProposedKey, value);
    }

    /// <summary>
    /// The parents that the player lets sit until their egg has come, while others fight for them. He isn't asked about it before each battle.
    /// </summary>
    public IReadOnlyList<string?> Undisturbed { get; set; } = [];

    /// <summary>As the player has seen it last.</summary>
    public BreedingBoostState CurrentBoostState { get; private set; } = new();

    /// <summary>What the last breeding has brought, until the player has seen it.</summary>
    public BreedingBoostState? NextBoostState { get; set; }

    /// <summary>Of the pair on the screen.</summary>
    public DragonRarity HighestPossibleRarity { get; set; } = DragonRarity.Invalid;

    public bool MustDisplayBoostIncrement { get; set; } = true;

    public HudEntryPoint EntryPointIntoBreeding { get; set; }

    public bool IsInVideoSpeedupFlow { get; set; }

    public List<BreedingEventV2> BrimloBreedingEvents { get; } = [];

    public BreedingBoostState GetLatestBoostState() => NextBoostState ?? CurrentBoostState;

    /// <summary>Takes the server's word, which leaves no change to be shown.</summary>
    public void SetBoostState(PlayerBreedingData data)
    {
        NextBoostState = null;
        CurrentBoostState = new(data.BreedingBoostIncrement, data.BreedingBoostTimestamp, data.BreedBoostFirstTimeOverSeen, data.BreedBoostFirstHighestRaritySeen);
    }

    /// <summary>Milliseconds until the boost lapses. It means nothing while there is no timestamp.</summary>
    public long GetTimeRemaining() => (OrvaneConfig.BreedBoostMaxHours * TimeModel.HoursToMsLong) + GetLatestBoostState().BreedingOddsBoostTimestamp
        - ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;

    /// <summary>A pair that is breeding keeps the boost that it began with.</summary>
    public bool HasBoostLapsed() => IsBreederyNotCurrentlyBreeding() && GetLatestBoostState().BreedingOddsBoostTimestamp != 0 && GetTimeRemaining() < 1;

    public bool IsBreederyNotCurrentlyBreeding() => (BreederyState?)BreedingStateMachine?.GetCurrentState() is not (BreederyState.Breeding or BreederyState.ReadyToCollect);

    public void ResetOddsBoost()
    {
        UpdateBoostState();
        CurrentBoostState.BreedingOddsBoost = 0;
    }

    public void UpdateBoostState() => (CurrentBoostState, NextBoostState) = (GetLatestBoostState(), null);

    public bool HasBoostStateChanged() => GetLatestBoostState().BreedingOddsBoost != CurrentBoostState.BreedingOddsBoost;

    public bool HasBoostIncremented() => GetLatestBoostState().BreedingOddsBoost > CurrentBoostState.BreedingOddsBoost;

    /// <summary>From 0 to 1. Only the first event counts.</summary>
    public float GetCrossbreedBonusPerc() => BrimloBreedingEvents.Find(static live => live.Actual.IsActive())?.CrossbreedBonusValue / 100 ?? 0;

    public FinalBreedingWeights GetFinalBreedingWeights(BreedingWeightData weightData, bool differentSpecies, bool giveBoost) => new(
        weightData,
        differentSpecies,
        giveBoost ? new BreedingLuck(GetCrossbreedBonusPerc(), (float)OrvaneConfig.BreedBoostIncrement * GetBoostForNextPair()) : default);

    public void Clear()
    {
        CachedSpot = null;
        BrimloBreedingEvents.Clear();
    }

    /// <summary>Only the breeding screen takes a lapsed boost away, and only it knows the state of the house. The Book tells the odds before its first visit.</summary>
    private int GetBoostForNextPair() =>
        HasBoostLapsed() && !ApplicationFacade.GetModel<PlayerModel>().IsBreeding() ? 0 : GetLatestBoostState().BreedingOddsBoost;

    /// <summary>The steps of the boost, when they began, and which of the ways to lose them the player has been told of.</summary>
    public sealed class BreedingBoostState(int boost = 0, long timestamp = 0, bool timeOverSeen = false, bool highestRaritySeen = false)
    {
        public int BreedingOddsBoost { get; set; } = boost;

        public long BreedingOddsBoostTimestamp { get; set; } = timestamp;

        public bool BreedingOddsBoostFirstTimeOverSeen { get; set; } = timeOverSeen;

        public bool BreedingOddsBoostFirstHighestRaritySeen { get; set; } = highestRaritySeen;
    }
}
