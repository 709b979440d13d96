using System.Collections;
using System.Globalization;
using System.Reflection;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.LocalServices;
using Kelvar.LocalServices.Features;
using OmbrelNet.Framework;
using Social;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Monkeys;

/// <summary>Holds what the game believes of the player against what the server says.</summary>
internal static class Audit
{
    /// <summary>
    /// While an energy is full, the time from which it would grow is always now. Seasons pass unnoticed while the arena is locked: its
    /// screen asks for them. A trial membership whose offer the server hasn't heard of is offered again after the next start. The time of an empty
    /// draft meter begins anew when it is over, which the market notices. An upgrade that the server hasn't heard to be seen is only told once more.
    /// </summary>
    private static string[] Drifting =>
    [
        "arena.RerollTimestamp", "membership.LastFreeTrialPromptTime", "membership.FreeTrialPromptCount", "draws.DraftMeter.ExtraRewardEndTimestamp",
        .. Enumerable.Range(0, Enum.GetValues<BuildingType>().Length).Select(static place => $"buildings.BuildingsLevelsEntryPoint[{place}].Nwu"),
        .. Tourist.Player.IsFeatureUnlocked(Feature.Arena) ? Array.Empty<string>() : ["arena.ClaimedSeasonEnd"],
    ];

    /// <summary>What the server keeps of the player who is online. None while nobody is.</summary>
    public static PlayerGameData? Read(ServiceWorld world) => world.Online.AccountIds.Select(id => world.Accounts.Find(id)?.Player?.Game).FirstOrDefault();

    /// <param name="server">What the server has just answered.</param>
    /// <param name="world">Where the rest of what it keeps is looked up.</param>
    /// <param name="earlier">
    /// What it kept before the first question. Each question lets it catch up with the time, which a game that goes on playing is not told.
    /// </param>
    public static IEnumerable<string> FindDifferences(PlayerGameData server, ServiceWorld world, PlayerGameData? earlier = null)
    {
        var (player, account) = (Tourist.Player, world.Accounts.Find(world.Online.AccountIds.Single())!);
        var quests = ApplicationFacade.GetModel<TieredQuestsModel>();
        (string What, object? Believed, Func<PlayerGameData, object?> GetKept)[] subjects =
        [
            ("resources", Amounts(player.CaptureResources()), kept => Amounts(kept.Resources.ToDictionary(held => held.Type, held => held.Amount))),
            ("dragons", player.Dragons.PlayerDragons, kept => kept.Dragons.ToDictionary(dragon => dragon.Uid)),
            ("kinds", player.Dragons.OwnedDragons.ToDictionary(kind => kind), kept => kept.OwnedDragons.ToDictionary(kind => kind)),
            ("trust", Amounts(player.GetTrusts()), kept => Amounts(kept.TrustPoints.ToDictionary(trust => trust.DragonId, trust => trust.Points))),
            ("saved teams", player.ServerTeams, kept => kept.TeamState.Teams),
            ("teams", player.GetTeams().Select(Places), kept => kept.TeamState.Teams.Select(Places)),
            ("eggs", player.Eggs, kept => kept.Eggs.ToDictionary(egg => egg.Uid)),
            ("spots", player.BreedSpots, kept => kept.Breeding.BreedSpots.ToDictionary(spot => spot.Id)),
            ("hatchery", player.Hatchery, kept => kept.Hatchery),
            ("buildings", player.BuildingsState, kept => kept.BuildingState),
            ("capacity", player.CapacityState, kept => kept.CapacityState),
            ("book", server.BookState.Keys.ToDictionary(family => family, player.GetBookStateClaimedRewards), kept => kept.BookState),
            ("map", Progress(ApplicationFacade.GetModel<ExplorationModelV2>().ExplorationState!), _ => Progress(account.Player!.Exploration)),
            ("missions", ApplicationFacade.GetModel<MissionsModel>().CurrentMissions.Select(mission => mission?.ServerData), _ => account.Player!.Missions.CurrentPlayerMissions),
            ("quests", quests.GetTieredQuestState().ToDictionary(quest => quest.QuestId), kept => kept.TieredQuestStateData?.QuestList.ToDictionary(quest => quest.QuestId)),
            ("early access", quests.GetPlayerEarlyAccessList(), kept => kept.TieredQuestStateData?.EarlyAccessList),
            ("shop", player.ShopState, kept => kept.ShopState),

            // Only the server forgets a draw that is over.
            ("drawn", Drawn(player.ShopState!).Where(draw => Drawn(server.ShopState).ContainsKey(draw.Key)).ToDictionary(), kept => Drawn(kept.ShopState)),
            ("draws", ApplicationFacade.GetModel<DraftsModel>().DraftsStateData, kept => kept.DraftsStateData),
            ("membership", player.SubscriptionData, kept => kept.SubscriptionData),
            ("arena", player.ArenaData.Private, kept => kept.ArenaPrivateData),
            ("duels", player.ArenaData.Remote, kept => kept.ArenaRemoteData),
            ("guild", Seats(SocialManager.Instance.GetModel<GuildModel>().GuildInfo), _ => Seats(world.Guilds.Of(account.Id))),
        ];
        return
            from subject in subjects
            let believed = Flatten(subject.What, subject.Believed).ToDictionary()
            let kept = Flatten(subject.What, subject.GetKept(server)).ToDictionary()
            let before = Flatten(subject.What, subject.GetKept(earlier ?? server)).ToDictionary()
            let differing = believed.Keys.Union(kept.Keys).Except(Drifting).Where(static path => !path.StartsWith("shop.Gachas", StringComparison.Ordinal))
                .Where(path => believed.GetValueOrDefault(path) is var value && value != kept.GetValueOrDefault(path) && value != before.GetValueOrDefault(path))
                .Take(4).ToList()
            where differing.Count > 0
            select "The game and the server differ: " + string.Join("; ", differing.Select(
                path => $"{path} is {believed.GetValueOrDefault(path, "nothing")} here and {kept.GetValueOrDefault(path, "nothing")} there"));
    }

    /// <summary>The server isn't told which dialogues have been seen.</summary>
    private static ExplorationState Progress(ExplorationState state)
    {
        var progress = state.GetCopy();
        progress.ExplorationModeStates.ForEach(mode => mode.CurrentNodeState = mode.CurrentNodeState < NodeState.BattleWon ? NodeState.Started : NodeState.BattleWon);
        return progress;
    }

    private static Dictionary<string, ShopStateData.Gacha> Drawn(ShopStateData shop) => shop.Gachas.ToDictionary(draw => draw.GachaID);

    private static Dictionary<int, string> Places(PlayerTeamData team) => team.Dragons.ToDictionary(member => member.Position, member => member.Uid);

    private static Dictionary<long, bool> Seats(GuildInfo? guild) =>
        guild?.Members?.ToDictionary(member => member.AccountId, member => member == guild.Master) ?? [];

    private static Dictionary<long, bool> Seats(Guild? guild) => guild?.MemberIds.ToDictionary(id => id, id => id == guild.LeaderId) ?? [];

    private static Dictionary<T, int> Amounts<T>(IReadOnlyDictionary<T, int> all) where T : notnull => all.Where(held => held.Value != 0).ToDictionary();

    /// <summary>All values that go over the wire, by their paths. An empty one counts as none.</summary>
    private static IEnumerable<(string Path, string Value)> Flatten(string path, object? value) => value switch
    {
        null or "" => [],
        IConvertible plain => [(path, plain.ToString(CultureInfo.InvariantCulture))],
        IDictionary map => map.Keys.Cast<object>().SelectMany(key => Flatten($"{path}[{key}]", map[key])),
        IEnumerable list => list.Cast<object>().SelectMany((item, index) => Flatten($"{path}[{index}]", item)),
        _ => value.GetType().GetProperties(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
            .Where(property => property.IsDefined(typeof(SfcParameterAttribute)))
            .SelectMany(property => Flatten($"{path}.{property.Name}", property.GetValue(value))),
    };
}
