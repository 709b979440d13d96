/*
 * Turns the short notation for rewards into the components of RewardsDatabase. Add takes one
 * reward: a text goes to Single, which reads it with the two patterns, and the rest becomes a
 * weighted or a plain list. The members of both go through Part, which either refers to another
 * reward by name or calls Add again under a numbered name, so nested lists end up as separate
 * entries that refer to each other. Other sections call Add directly for rewards written inside
 * their own entries.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data;

/// <summary>
/// Rewards, as one would say them: "120 Coin", "5-10 Fish", "30 trust saitu_merrymast", "Coin by some curve" for an amount that
/// depends on the player's level, or the name of a dragon or of another reward. A list gives all of it; "oneOf" draws by weight.
/// </summary>
public sealed partial class RewardSection : Section
{
    public override string Name => "rewards";

    public static void Add(DataNode place, string name, DataNode value, ContentDraft draft)
    {
        if (value.Text is { } text)
        {
            draft.Add<RewardsDatabase>(place, name, Single(value, text, draft));
            return;
        }

        var draws = value.Field("draws") is { } times ? (int)RecordBinder.Value(times, typeof(int))! : 1;
        // The head's amount holds the number of draws, 1 if none is given. Weighted later changes
        // the type but keeps that amount.
        var head = HeadOf(RewardType.List, draws);
        if (value.Field("chest") is { } chest)
        {
            head.IsChest = true;
            head.AdditionalData = chest.RequireText();
        }

        // The arguments are worked out first, so the parts reach the draft before the reward that
        // refers to them.
        draft.Add<RewardsDatabase>(place, name, head, value.Field("oneOf") is { } options
            ? Weighted(head, name, options, draft)
            : ListOf(head, name, value.Field("all") ?? value, draft));
    }

    /// <summary>
    /// Equal bounds make a fixed value and different ones a range: 120 alone gives Value with 120
    /// to 120, while 5 and 10 give Range.
    /// </summary>
    public static RewardTypeData HeadOf(RewardType type, int least, int? most = null) => new()
    {
        RewardType = type,
        Amount = new Amount
        {
            AmountType = (most ?? least) == least ? AmountType.Value : AmountType.Range,
            MinAmount = least,
            MaxAmount = most ?? least,
        },
    };

    protected override void ReadEntry(DataNode place, string name, DataNode value, ContentDraft draft) => Add(place, name, value, draft);

    private static WeightedRewardData Weighted(RewardTypeData head, string name, DataNode options, ContentDraft draft)
    {
        head.RewardType = RewardType.Weighted;
        var weights = new OrderedDictionary<string, double>();
        foreach (var (option, weight) in options.Fields)
        {
            // The number counts the options so far, named ones included: in "daily" with "5 Coin",
            // "fish" and "2 Wood" the keys are "daily_1", "fish" and "daily_3". Naming the same
            // reward twice keeps the later weight.
            weights[Part(option, $"{name}_{weights.Count + 1}", draft)] = (double)RecordBinder.Value(weight, typeof(double))!;
        }

        return new WeightedRewardData { RewardGuids = weights };
    }

    private static ListRewardData ListOf(RewardTypeData head, string name, DataNode members, ContentDraft draft)
    {
        return new ListRewardData { RewardGuids = [.. members.Elements.Select((member, at) => Part(member, $"{name}_{at + 1}", draft))] };
    }

    /// <summary>A part that is no name of another reward becomes a reward of its own.</summary>
    private static string Part(DataNode part, string name, ContentDraft draft)
    {
        // A single word is taken as a name and isn't looked up here. So "Coin" in a list refers to
        // a reward called Coin, whereas "1 Coin" becomes a new one. As the whole text of an entry,
        // which goes to Single, "Coin" does mean one Coin.
        if (part.Text is { } text && !text.Contains(' '))
        {
            return text;
        }

        Add(part, name, part, draft);
        return name;
    }

    private static IComponent[] Single(DataNode place, string text, ContentDraft draft)
    {
        // The curve's name may contain spaces, as it takes all that follows " by ": "Coin by some
        // curve" gives Coin and "some curve".
        if (Curve().Match(text) is { Success: true } byLevel)
        {
            var amount = new Amount { AmountType = AmountType.Curve, AmountCurveGuid = byLevel.Groups["curve"].Value };
            return [new RewardTypeData { RewardType = RewardType.Resource, Amount = amount }, Resource(place, byLevel.Groups["what"].Value)];
        }

        if (Given().Match(text) is not { Success: true } given)
        {
            throw place.Mistake($"\"{text}\" is no reward. Write \"120 Coin\", \"30 trust id\", the name of a dragon or a list.");
        }

        // Without a number the amount is 1, and without an upper bound it is the lower one: "5-10
        // Fish" gives 5 and 10, "120 Coin" gives 120 twice.
        var least = given.Groups["least"] is { Success: true } from ? int.Parse(from.Value, CultureInfo.InvariantCulture) : 1;
        var most = given.Groups["most"] is { Success: true } to ? int.Parse(to.Value, CultureInfo.InvariantCulture) : least;
        var head = HeadOf(RewardType.Resource, least, most);
        // The word after the amount decides how the id is used: "30 trust saitu_merrymast" becomes
        // 30 of Trust with that DragonId. Words other than "trust" and "sheep" have to be
        // resources.
        var id = given.Groups["id"].Value;
        (head.RewardType, IComponent what) = given.Groups["what"].Value switch
        {
            "trust" => (RewardType.Trust, (IComponent)new TrustRewardData { DragonId = id }),
            "sheep" => (RewardType.Sheep, new SheepRewardData { SheepGuid = id }),
            var resource => (RewardType.Resource, Resource(place, resource)),
        };
        return [head, what];
    }

    /// <summary>
    /// Letter case counts here, unlike in RecordBinder: "coin" is refused if the member is called
    /// Coin, with the nearest names as a hint.
    /// </summary>
    private static ResourceRewardData Resource(DataNode place, string name) => Enum.TryParse<ResourceType>(name, out var resource)
        ? new ResourceRewardData { ResourceType = resource }
        : throw place.Mistake($"\"{name}\" is no resource. {RecordBinder.Suggest(name, Enum.GetNames<ResourceType>())}");

    [GeneratedRegex(@"^((?<least>\d+)(-(?<most>\d+))? )?(?<what>\w+)( (?<id>\S+))?$")]
    private static partial Regex Given();

    [GeneratedRegex(@"^(?<what>\w+) by (?<curve>.+)$")]
    private static partial Regex Curve();
}
