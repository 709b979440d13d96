/*
 * Passes the requests for draws, boxes and the meter to player.Draws and answers with the player's
 * state afterwards. The action must run before that state is read, which the object initializers
 * keep to because C# evaluates them from top to bottom. DrawUpkeep lets Renew clear away what has
 * ended, and DrawsShare gives a prepared player a past free draw and points in the meter.
 */
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

internal sealed class BuyGachaHandler : PlayerCommandHandler<ShopBuyGachaRequest, ShopBuyGachaResponse>
{
    protected override ShopBuyGachaResponse Handle(ShopBuyGachaRequest request, Player player) => new()
    {
        Rewards = player.Draws.Buy(request.GachaID, request.MultiBuy),
        UpdatedResources = player.Game.Resources,
        ShopState = player.Game.ShopState,
        TrustState = player.Game.TrustPoints,
        Drafts = player.Draws.Tell(),
    };
}

internal sealed class VideoGachaHandler : PlayerCommandHandler<ShopVideoGachaRequest, ShopVideoGachaResponse>
{
    protected override ShopVideoGachaResponse Handle(ShopVideoGachaRequest request, Player player) => new()
    {
        Rewards = player.Draws.DrawForVideo(request.GachaID, request.PlacementId),
        UpdatedResources = player.Game.Resources,
        ShopState = player.Game.ShopState,
        TrustState = player.Game.TrustPoints,
        Drafts = player.Draws.Tell(),
    };
}

internal sealed class BuyDraftBoxHandler : PlayerCommandHandler<BuyDraftBoxRequest, BuyDraftBoxResponse>
{
    /// <summary>
    /// Needs a pull that is already made, because the resources and drafts are read here.
    /// </summary>
    public static BuyDraftBoxResponse Tell(DraftBoxPull pull, Player player) => new()
    {
        RewardGiven = pull.ItemKey,
        Rewards = pull.Rewards,
        ContainsFreeDraftBoxPull = pull.BringsFreeDraw,
        UpdatedResources = player.Game.Resources,
        ShopState = player.Game.ShopState,
        TrustState = player.Game.TrustPoints,
        Drafts = player.Draws.Tell(),
    };

    protected override BuyDraftBoxResponse Handle(BuyDraftBoxRequest request, Player player) => Tell(player.Draws.Boxes.Buy(request.BoxID), player);
}

internal sealed class RefreshDraftBoxHandler : PlayerCommandHandler<RefreshDraftBoxRequest, RefreshDraftBoxResponse>
{
    protected override RefreshDraftBoxResponse Handle(RefreshDraftBoxRequest request, Player player)
    {
        player.Draws.Boxes.Refresh(request.BoxID);
        return new() { UpdatedResources = player.Game.Resources, ShopState = player.Game.ShopState, Drafts = player.Draws.Tell() };
    }
}

internal sealed class ClaimDraftMeterHandler : PlayerCommandHandler<ClaimDraftMeterRequest, ClaimDraftMeterResponse>
{
    /// <summary>
    /// Claim pays each reward once here. When the meter isn't claimable it throws before the meter
    /// moves on, so nothing is lost.
    /// </summary>
    protected override ClaimDraftMeterResponse Handle(ClaimDraftMeterRequest request, Player player) => new()
    {
        Rewards = player.Draws.Meter.Claim(),
        UpdatedResources = player.Game.Resources,
        TrustState = player.Game.TrustPoints,
        Drafts = player.Draws.Tell(),
    };
}

internal sealed class DrawUpkeep : IPlayerUpkeep
{
    public void Apply(Player player) => player.Draws.Renew();
}

internal sealed class DrawsShare() : PlayerShare<DrawsShare.Description>("draws")
{
    protected override void Apply(Description draws, Player player)
    {
        // Count stamps a purchase with the clock of its own player, so a second player over the
        // same account and world gets a clock that is set back: 1.5 hours make 5,400,000 ms.
        var earlier = new Player(player.Account, player.World) { Now = player.Now - (long)(draws.FreeDrawHoursAgo * TimeSpan.MillisecondsPerHour) };
        earlier.Draws.Count(player.Content.Shop.GetGacha()!.Daily!, Currency.Free);
        // The points go to the player with the true clock, since Fill checks against it whether
        // the meter's time is over.
        player.Draws.Meter.Fill(draws.MeterPoints);
    }

    public sealed class Description
    {
        /// <summary>
        /// Fractions are allowed; 0 means that the free draw was taken just now.
        /// </summary>
        public double FreeDrawHoursAgo { get; set; }

        public int MeterPoints { get; set; }
    }
}
