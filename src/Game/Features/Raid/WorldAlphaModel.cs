using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The raids of the player's guild as the server last told them, and how far the player is on the way into one.</summary>
public sealed class WorldAlphaModel : IModel
{
    private const int PastBattlesToShow = 4;

    /// <summary>The steps of the way into a raid, as the player counts them.</summary>
    public enum LoadingSteps
    {
        None,
        ValidateEventStep,
        GetLoopTokenStep,
        GoToServerLoopStep,
        InitSessionStep,
        JoinLoopStep,
        TotalStepCount = JoinLoopStep,
    }

    public long WorldAlphaStorageVersion { get; set; }

    /// <summary>None until the first has arrived.</summary>
    public WorldAlphaData.GuildWorldAlphaData? GuildWorldAlphaStorage { get; set; }

    /// <summary>Made and driven by the <see cref="WorldAlphaLoopHandler"/>.</summary>
    public StateMachine? LoopStateMachine { get; set; }

    public WorldAlphaLoopState LoopState => (WorldAlphaLoopState)(LoopStateMachine?.GetCurrentState() ?? 0);

    /// <summary>None while the player is in no loop.</summary>
    public string? LoopUuid { get; set; }

    public LoadingSteps CurrentBattleLoadingStep { get; set; }

    /// <summary>Oldest first.</summary>
    public List<WorldAlphaData.Battle>? AllBattles => GuildWorldAlphaStorage?.BattleHistory;

    /// <summary>The running raid, or else the next.</summary>
    public WorldAlphaData.Battle? CurrentBattle => FindBattle(GuildWorldAlphaStorage?.CurrentBattleUuid);

    internal static long Now => ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;

    internal static long AccountId => SocialManager.Services.GetAccountId();

    internal static GuildModel Guild => SocialManager.Instance.GetModel<GuildModel>();

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    public int ChestLevel => (int)(Player.GuildData?.CurrentChestLevel ?? 0);

    public WorldAlphaData.Battle? FindBattle(string? uuid) => AllBattles?.Find(battle => battle.Uuid == uuid);

    /// <summary>What the player has dealt in a raid, as far as it counts.</summary>
    public long GetOwnDamage(string? uuid) => FindBattle(uuid)?.Damage.Find(static entry => entry.AccountId == AccountId)?.Damage ?? 0;

    public string? GetCurrentWorldAlphaId() => CurrentBattle?.AlphaId;

    public bool IsAlphaPending() => AllBattles?.Exists(static battle => battle.State == WorldAlphaState.Pending) ?? false;

    /// <summary>The raid that is shown first: one that the player has fought in stays there until it is claimed. None between raids.</summary>
    public WorldAlphaData.Battle? GetLatestBattle()
    {
        if (Guild.GuildInfo == null || AllBattles == null)
        {
            return null;
        }

        return AllBattles.Find(IsClaimable) ?? (CurrentBattle?.BeginTimestamp <= Now ? CurrentBattle : null);
    }

    /// <summary>Newest first.</summary>
    public List<WorldAlphaData.Battle> GetPastBattlesToShow()
    {
        var latest = GetLatestBattle();
        return [.. (AllBattles ?? []).SkipLast(1).Where(battle => battle != latest).Reverse().Take(PastBattlesToShow)];
    }

    /// <summary>Milliseconds; below 0 once it has begun, and while none is known.</summary>
    public long GetTimeToNextAlpha() => CurrentBattle?.BeginTimestamp - Now ?? -1;

    public int GetCurrentChestKeysRequired() => OrvaneConfig.GetKeysRequiredForAlphaChest(ChestLevel);

    public bool IsChestClaimable() => Player.GetResourceAmount(ResourceType.AlphaKeys) >= GetCurrentChestKeysRequired();

    public string GetCurrentAlphaRegion() => WorldAlphaUtil.GetRegion(GetCurrentWorldAlphaId());

    public BattleData? GetCurrentAlphaBattleData() => GetCurrentWorldAlphaId() is { } id ? BattleDatabase.Get().GetBattleById(id) : null;

    /// <summary>Whether it is over, the player has fought in it, and has yet to take what it brought.</summary>
    public bool IsClaimable(WorldAlphaData.Battle battle) =>
        battle.State is WorldAlphaState.Defeated or WorldAlphaState.Escaped
        && battle.Damage.Exists(static entry => entry.AccountId == AccountId)
        && Guild.GuildInfo is { } guild && Player.GuildData?.HasClaimed(guild.Id, battle.Uuid) == false;

    public void Clear()
    {
    }
}
