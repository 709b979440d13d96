using Kelvar.Data;
using Kelvar.Data.OnlineOptions;

namespace Kelvar.LocalServices.Features;

/// <summary>
/// The VIP subscription. Play money renews nothing, so it runs out; its level is kept for a while after that, and then begins anew.
/// </summary>
public sealed class Membership(Player player)
{
    private const long Day = TimeSpan.MillisecondsPerDay;
    private const long Month = 30 * Day;
    private const long Trial = 3 * Day;

    /// <summary>Of the tower.</summary>
    private const int LevelOfDragon = 2;

    public SubscriptionData State => player.Game.SubscriptionData;

    private SubscriptionConfig Config => player.Content.Options.SubscriptionConfig ?? new();

    /// <summary>Does what time has done to it.</summary>
    public void Renew()
    {
        // Nobody is offered the trial on his first day.
        State.LastFreeTrialPromptTime = State.LastFreeTrialPromptTime == 0 ? player.Now : State.LastFreeTrialPromptTime;
        if (State.IsSubscribed() && !State.WillRenew && player.Now >= State.ExpirationTimestamp)
        {
            (State.State, State.DecayEndTimestamp) = (SubscriptionData.Decaying, State.ExpirationTimestamp + (Config.DecayTime * Day));
        }

        if (State.State == SubscriptionData.Decaying && player.Now >= State.DecayEndTimestamp)
        {
            State.State = SubscriptionData.Ended;
            State.SubscriptionLevel = 1;
            State.CollectCount = 0;
        }
    }

    /// <summary>A member's time is added to what is left. The room stays for good.</summary>
    public void Join(bool isTrial = false)
    {
        if (!player.IsOpen(Feature.Subscription) || (isTrial && !State.MayTry(Config, player.PlayerLevel, player.Now)))
        {
            throw new CommandException("This membership isn't on offer to the player.", ErrorType.ShopNoSuchOffer);
        }

        State.VipVisible |= State.History.Count == 0;
        State.ExpirationTimestamp = Math.Max(State.ExpirationTimestamp, player.Now) + (isTrial ? Trial : Month);
        State.ActiveProduct = isTrial ? SubscriptionData.OneMonthWithFreeTrial : SubscriptionData.OneMonth;
        (State.State, State.DecayEndTimestamp) = (isTrial ? SubscriptionData.Trying : SubscriptionData.Active, 0);
        State.History.Add(new() { SubscriptionId = State.ActiveProduct, Timestamp = player.Now });
        player.Game.CapacityState.ExtraVipRosterStorage = Config.ExtraRosterSpaces;
    }

    /// <summary>The runes are those of the level before this collection is counted.</summary>
    public void CollectRunes()
    {
        if (!State.IsSubscribed())
        {
            throw new CommandException("Only members find runes in the tower.", ErrorType.SubscriptionNotSubscribed);
        }

        var due = State.GetNextCollectTime(Config);
        if (player.LatestNow < due)
        {
            throw new CommandException("Today's runes were collected already.", ErrorType.SubscriptionCantCollect);
        }

        var options = player.Content.Options;
        player.Wallet[ResourceType.Rune] += options.GetDailyRunesForSubscriptionLevel(State.SubscriptionLevel);
        State.LastCollectTime = Math.Max(player.Now, due);
        if (State.SubscriptionLevel < Config.LevelConfigs?.Count && ++State.CollectCount >= options.GetCollectRequiredToLevelUpSubscription(State.SubscriptionLevel))
        {
            (State.SubscriptionLevel, State.CollectCount) = (State.SubscriptionLevel + 1, 0);
        }

        SendDragon();
    }

    /// <summary>
    /// Play money costs nothing, so the members' dragon is no purchase: it comes once, to those who have come back for a week of gifts, and not during a trial.
    /// </summary>
    private void SendDragon()
    {
        if (State is { State: SubscriptionData.Active, SubscriptionLevel: >= LevelOfDragon }
            && Config.ExclusiveDragonId is { Length: > 0 } dragon && !State.DragonsGiven.Contains(dragon))
        {
            State.DragonsGiven.Add(dragon);
            player.Mail.Keep(new Gift { Dragon = dragon }, RewardSource.Gift, "mail_tower_dragon_title", "mail_tower_dragon_text");
        }
    }
}
