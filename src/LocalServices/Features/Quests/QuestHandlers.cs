/*
 * Connects the client's quest commands, and the upkeep of a player's state, to player.Quests. The
 * handlers hold no rules or state of their own: they call the board or its EarlyAccess, then
 * answer with the state that results. A refusal is an exception from the board, which leaves the
 * handler before an answer is made.
 */
namespace Kelvar.LocalServices.Features;

/// <summary>The player's whole state has the quest lines that are on.</summary>
internal sealed class QuestUpkeep : IPlayerUpkeep
{
    /// <summary>
    /// Repair also renews, so one call both replaces ended lines and mends those that the content
    /// no longer supports.
    /// </summary>
    public void Apply(Player player) => player.Quests.Repair();
}

/// <summary>Tells the quest lines that are open to the player.</summary>
internal sealed class GetTieredQuestStatesHandler : PlayerCommandHandler<GetTieredQuestStatesRequest, GetTieredQuestStatesResponse>
{
    /// <summary>
    /// Renews but doesn't repair, so a line that is still running comes back with its tiers
    /// unchanged.
    /// </summary>
    protected override GetTieredQuestStatesResponse Handle(GetTieredQuestStatesRequest request, Player player) => new() { TieredQuestStateData = player.Quests.Renew() };
}

internal sealed class StartTieredQuestHandler : PlayerCommandHandler<StartTieredQuestRequest, StartTieredQuestResponse>
{
    protected override StartTieredQuestResponse Handle(StartTieredQuestRequest request, Player player)
    {
        // Start renews the lines itself, so the plain State is already up to date for the answer.
        player.Quests.Start(request.QuestID);
        return new() { TieredQuestStateData = player.Quests.State };
    }
}

internal sealed class ResetTieredQuestHandler : PlayerCommandHandler<ResetTieredQuestProgressRequest, ResetTieredQuestProgressResponse>
{
    protected override ResetTieredQuestProgressResponse Handle(ResetTieredQuestProgressRequest request, Player player)
    {
        // Must come before the answer is built, because a paid reset spends runes and the answer
        // carries the resources. Reset doesn't renew, so a line that has ended is refused here.
        player.Quests.Reset(request.QuestId);
        return new() { UpdatedResources = player.Game.Resources, TieredQuestStateData = player.Quests.State };
    }
}

internal sealed class RepairTieredQuestsHandler : PlayerCommandHandler<RepairTieredQuestsRequest, RepairTieredQuestsResponse>
{
    protected override RepairTieredQuestsResponse Handle(RepairTieredQuestsRequest request, Player player) => new() { TieredQuestStateData = player.Quests.Repair() };
}

/// <summary>These services have never kept the older quests, so there is nothing to carry over.</summary>
internal sealed class MigrateQuestsHandler : PlayerCommandHandler<MigrateQuestsRequest, MigrateQuestsResponse>
{
    protected override MigrateQuestsResponse Handle(MigrateQuestsRequest request, Player player)
    {
        // Set on the same state object that Renew returns, so the answer already carries the flag.
        player.Quests.State.QuestMigrationDone = true;
        return new() { TieredQuestStateData = player.Quests.Renew() };
    }
}

internal sealed class BuyEarlyAccessHandler : PlayerCommandHandler<ShopBuyEarlyAccessRequest, ShopBuyEarlyAccessResponse>
{
    /// <summary>
    /// The initializer runs from top to bottom: the purchase comes first, and the resources and
    /// trust points are read after it. Keep Rewards at the top.
    /// </summary>
    protected override ShopBuyEarlyAccessResponse Handle(ShopBuyEarlyAccessRequest request, Player player) => new()
    {
        Rewards = player.Quests.EarlyAccess.BuyForRunes(request.EarlyAccessId, request.IsVip),
        UpdatedResources = player.Game.Resources,
        TrustState = player.Game.TrustPoints,
    };
}

internal sealed class CheatAddEarlyAccessHandler : PlayerCommandHandler<CheatAddEarlyAccessRequest, CheatAddEarlyAccessResponse>
{
    /// <summary>
    /// Calls Grant directly instead of BuyForRunes, always for the variant that isn't VIP. Here too
    /// the grant must stay ahead of the values read after it.
    /// </summary>
    protected override CheatAddEarlyAccessResponse Handle(CheatAddEarlyAccessRequest request, Player player) => new()
    {
        Rewards = player.Quests.EarlyAccess.Grant(request.EarlyAccessId, isVip: false),
        UpdatedResources = player.Game.Resources,
        TrustState = player.Game.TrustPoints,
    };
}
