using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>Rewards give something, and none holds itself.</summary>
public sealed class RewardRule : Rule
{
    public override IEnumerable<(Entity? Entry, string Reason)> Check(GameContent content)
    {
        foreach (var (entry, head) in All<RewardTypeData>(content.Rewards))
        {
            if (Check(entry, head, content) is { } reason)
            {
                yield return (entry, reason);
            }
        }
    }

    private static string? Check(Entity entry, RewardTypeData head, GameContent content)
    {
        try
        {
            content.Rewards.FlattenRewards(entry.Guid);
        }
        catch (InvalidDataException cycle)
        {
            return cycle.Message;
        }

        return head switch
        {
            { RewardType: RewardType.List } when entry.GetComponent<ListRewardData>() is not { RewardGuids.Count: > 0 } => "The list is empty.",
            { RewardType: RewardType.Weighted } when entry.GetComponent<WeightedRewardData>() is not { RewardGuids.Count: > 0 } => "There is nothing to draw.",
            { RewardType: RewardType.Weighted } when entry.GetComponent<WeightedRewardData>()!.RewardGuids!.Values.Any(weight => weight <= 0) =>
                "A weight must be above 0.",
            { Amount.AmountType: not AmountType.Curve, Amount.MaxAmount: < 1 } => "The amount must be above 0.",
            _ => null,
        };
    }
}
