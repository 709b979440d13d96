using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What an action gave, in the order in which it is shown.</summary>
public static class RewardPayloadExtensions
{
    extension(RewardPayload payload)
    {
        public IReadOnlyList<KeyValuePair<ResourceType, int>> ResourcesGiven => Sort(payload.RawResourcesGiven);

        public IReadOnlyList<KeyValuePair<ResourceType, int>> ResourcesOverflow => Sort(payload.RawResourceOverflow);

        /// <summary>A kind that the content doesn't know can't be shown.</summary>
        public IReadOnlyList<GameDragonData> DragonsGiven =>
            [.. payload.GetDragonsInShownOrder().Where(dragon => dragon.Data != null).Select(dragon => (GameDragonData)dragon)];

        public IEnumerable<KeyValuePair<string, int>> TrustsGiven => payload.RawTrustsGiven.OrderBy(trust => trust.Key);

        public IEnumerable<KeyValuePair<string, int>> TrustsOverflow => payload.RawTrustsOverflow.OrderBy(trust => trust.Key);

        public bool HasRewards => payload.Count > 0;

        public int Count =>
            payload.RawResourcesGiven.Count + payload.PlayerDragonsGiven.Count + payload.RawTrustsGiven.Count + payload.RawTrustsOverflow.Count;

        /// <summary>Has the mailbox fetch what there was no room for. The player looks for it there at once, and while he does so nothing is fetched.</summary>
        /// <returns>Whether there is any.</returns>
        public bool FetchLeftovers()
        {
            var hasLeftovers = payload.RawResourceOverflow.Values.Any(static left => left > 0);
            if (hasLeftovers)
            {
                ApplicationFacade.GetModel<GameSyncModel>().ForceSync(GameSyncType.MessageCenter);
            }

            return hasLeftovers;
        }

        /// <summary>A line in place of the show.</summary>
        public string Describe() => string.Join(
            ", ",
            [
                .. payload.ResourcesGiven.Select(static given => $"{LocalizationUtils.GetNameOfAmount(given.Key, given.Value)} {Numbers.Times(given.Value)}"),
                .. payload.DragonsGiven.Select(static dragon => LocalizationUtils.GetDragonName(dragon.Dragon!.Id!)),
                .. payload.TrustsGiven.Select(static trust => $"{Localization.Get("popup_dragon_trust")}: {LocalizationUtils.GetDragonName(trust.Key)}"),
            ]);
    }

    private static List<KeyValuePair<ResourceType, int>> Sort(Dictionary<int, int> resources)
    {
        var first = OrvaneConfig.LoadedConfig?.RewardConfig?.BattleRewardPriorities ?? [];
        return [.. resources.Select(given => KeyValuePair.Create((ResourceType)given.Key, given.Value)).OrderBy(given => PlaceOf(given.Key, first))];
    }

    /// <summary>Experience always comes last.</summary>
    private static int PlaceOf(ResourceType type, List<ResourceType> first) =>
        type == ResourceType.Xp ? int.MaxValue : first.IndexOf(type) is >= 0 and var place ? place : first.Count + (int)type;
}
