/*
 * Runs the draft boxes that events offer: buying, drawing, refilling and closing them. Public
 * calls on a box pass through Open, which first clears away boxes whose event is over and then
 * finds or creates the state. Buy settles the price and hands over to Take, which lets TakeOut
 * choose an item and then gives its reward. The box states and the ids of the events they belong
 * to lie in two dictionaries under the same box id, and must be added and removed together.
 */
using Kelvar.Data;
using Zodireru.Toolbox;

namespace Kelvar.LocalServices.Features;

/// <summary>The boxes of the calendar. What is drawn from one isn't put back until it is refilled; each event begins with a full box.</summary>
public sealed class DraftBoxes(Player player)
{
    private const int Unlimited = -1;

    /// <summary>
    /// Evaluated anew at each use, so it follows the events that run at that moment.
    /// </summary>
    private IEnumerable<Box> Running =>
        from live in player.Running("DraftBoxEvent")
        let id = LiveEvent.NameIn(live.Data["draftbox"]!["draft_box"])
        select new Box(id, live, ItemsOf(id)!);

    private Dictionary<string, DraftBoxStateData> States => player.Draws.State.DraftBoxes;

    /// <summary>
    /// A state is kept only while the very event it was opened in is running. If the same box
    /// returns with another event, the old state goes and the next Open starts a full one.
    /// </summary>
    public void ForgetEnded()
    {
        var events = player.State.DraftBoxEvents;
        // ToList is needed because the loop removes entries from States.
        foreach (var id in States.Keys.Where(id => !Running.Any(box => box.Live.Id == events.GetValueOrDefault(id))).ToList())
        {
            // Must come before the removal, since it reads the state.
            SendFreeDraws(id);
            States.Remove(id);
            events.Remove(id);
        }
    }

    /// <summary>
    /// Not a mere look: it can close ended boxes and create the state of this one.
    /// </summary>
    public DraftBoxStateData StateOf(string boxId) => Open(boxId).State;

    /// <summary>Free draws are used up before runes are taken.</summary>
    /// <param name="wanted">Is taken instead of what chance would give.</param>
    public DraftBoxPull Buy(string boxId, string? wanted = null)
    {
        var (box, state) = Open(boxId);
        if (state.FreePullsCount > 0)
        {
            state.FreePullsCount--;
        }
        else
        {
            player.Wallet.Spend(ResourceType.Rune, box.BuyCost, ErrorType.DraftBoxNotEnoughResources);
            // Only runes that were paid fill the meter; a free draw adds nothing.
            player.Draws.Meter.Fill(box.BuyCost);
        }

        return Take(boxId, wanted);
    }

    /// <summary>Draws without a price. Every copy that is left has the same chance.</summary>
    public DraftBoxPull Take(string boxId, string? wanted = null)
    {
        var (box, state) = Open(boxId);
        var (key, bringsFreeDraw) = TakeOut(box.Items, state, wanted)
            ?? throw new CommandException($"There is no {wanted ?? "reward"} left in {boxId}.", ErrorType.DraftBoxNoRemainingItem);
        // Set before Give, so that the source is in place when the reward is given.
        player.Rewards.Source = RewardSource.Shop;
        return new(key, player.Rewards.Give(box.Items[key].RewardId), bringsFreeDraw);
    }

    public void Refresh(string boxId)
    {
        var (box, state) = Open(boxId);
        // With 2 allowed, refills pass at a TimesRefreshed of 0 and 1 and are refused at 2. An
        // allowance of 0 permits none.
        var allowed = state.IsRefreshAmountOverriden ? state.RefreshAmountOverride : box.Refreshes;
        if (state.DraftedItems.Count == 0 || (allowed != Unlimited && state.TimesRefreshed >= allowed))
        {
            throw new CommandException($"{boxId} is full, or was refilled often enough.", ErrorType.DraftBoxNotRefreshable);
        }

        player.Wallet.Spend(ResourceType.Rune, box.RefreshCost, ErrorType.DraftBoxNotEnoughResources);
        // This also forgets which items have brought their free draw, so they can bring it again.
        // Free draws already won are kept.
        state.DraftedItems = [];
        state.PullsLeft = state.TotalPulls;
        state.TimesRefreshed++;
    }

    /// <returns>None when nothing that is wanted is left.</returns>
    private (string Key, bool BringsFreeDraw)? TakeOut(OrderedDictionary<string, DraftBoxItem> items, DraftBoxStateData state, string? wanted = null)
    {
        // The weight is the number of copies left: with A at 3 copies, one of them drawn, and B at
        // 1, A has a chance of 2 in 3. A wanted key leaves only itself, which makes the draw
        // certain.
        var left = new OrderedDictionary<string, double>(
            from item in items
            let copies = item.Value.Quantity - (state.DraftedItems.GetValueOrDefault(item.Key)?.CountReceived ?? 0)
            where copies > 0 && (wanted ?? item.Key) == item.Key
            select KeyValuePair.Create(item.Key, (double)copies));
        if (left.Count == 0)
        {
            return null;
        }

        var key = player.Random.WeightedRandom(left);
        var drawn = state.DraftedItems[key] = state.DraftedItems.GetValueOrDefault(key) ?? new() { Id = key };
        // An item brings its free draw with its first copy only, until the box is refilled.
        var bringsFreeDraw = items[key].ContainsFreeDraft && !drawn.FreeDraftGiven;
        drawn.CountReceived++;
        drawn.FreeDraftGiven |= bringsFreeDraw;
        state.FreePullsCount += bringsFreeDraw ? 1 : 0;
        state.PullsLeft--;
        return (key, bringsFreeDraw);
    }

    /// <summary>Makes the draws that the player has won from a box and not used before its end.</summary>
    private void SendFreeDraws(string boxId)
    {
        // Reads the state directly, because Open would call ForgetEnded and so come back here
        // without end.
        var (state, items) = (States[boxId], ItemsOf(boxId));
        // Stops when the box is gone from the content, the free draws are used up or nothing is
        // left. A draw made here can win another, which the loop then makes too.
        while (items != null && state.FreePullsCount > 0 && TakeOut(items, state) is var (key, _))
        {
            state.FreePullsCount--;
            player.Rewards.Unpack(items[key].RewardId).ForEach(gift => player.Mail.Keep(gift, RewardSource.Shop, "mail_free_draw_title", "mail_free_draw_text"));
        }
    }

    /// <summary>
    /// Null when the content has no such box or it holds no items.
    /// </summary>
    private OrderedDictionary<string, DraftBoxItem>? ItemsOf(string boxId) => player.Content.Drafts.GetEntityByName(boxId)?.GetComponent<DraftBoxData>()?.ItemList;

    private (Box Box, DraftBoxStateData State) Open(string boxId)
    {
        ForgetEnded();
        var box = Running.FirstOrDefault(box => box.Id == boxId) ?? throw new CommandException($"There is no box {boxId} now.", ErrorType.DraftBoxNotExisting);
        var total = box.Items.Values.Sum(item => item.Quantity);
        // Ties the state to this event; without it the next ForgetEnded would discard the state.
        player.State.DraftBoxEvents[boxId] = box.Live.Id;
        States.TryAdd(boxId, new() { Id = boxId, PullsLeft = total, TotalPulls = total });
        return (box, States[boxId]);
    }

    /// <summary>The terms of the event hold over those of its box.</summary>
    private sealed record Box(string Id, LiveEvent Live, OrderedDictionary<string, DraftBoxItem> Items)
    {
        /// <summary>
        /// A price of 0 or none in the event falls back to the box's own.
        /// </summary>
        public int BuyCost => (int?)Live.Data["buyCost"] is > 0 and var cost ? cost : Usual("buyCost");

        /// <summary>
        /// The event and the box use different names for this price.
        /// </summary>
        public int RefreshCost => (int?)Live.Data["refreshCost"] is > 0 and var cost ? cost : Usual("cost");

        /// <summary>
        /// Here -1 passes as a value of its own, meaning no limit, while 0 counts as not set.
        /// </summary>
        public int Refreshes => (int?)Live.Data["amount"] is { } amount and not 0 ? amount : Usual("amount");

        /// <summary>
        /// A term that is missing counts as 0: no price, or no refills.
        /// </summary>
        private int Usual(string term) => (int?)Live.Data["draftbox"]![term] ?? 0;
    }
}

/// <summary>What has come out of a box.</summary>
public sealed record DraftBoxPull(string ItemKey, RewardPayload Rewards, bool BringsFreeDraw);
